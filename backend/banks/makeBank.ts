/** Makes a bank of the catalogue as it is sent: all its questions, the lists that go with them, and its summary. */
import type { Bank } from './catalogue.ts'
import type { BankText } from './parseBank.ts'
import { HIGH_FREQUENCY, isInSprintSet, makePart } from './questionRecords.ts'
import { readBank } from './readBank.ts'

/** Questions at a bank's end that only its next versions bring */
const IN_RESERVE = 2

export interface Version {
  /** How often the bank has been published anew */
  number: number
  updateTime: string
}

export const subjectOf = ({ name }: Bank) => name.split('（')[0] ?? name
export const idsOf = ({ parts }: Bank) => Object.keys(parts).map(Number)

/** Each new version corrects the first explanation, and brings one more question while there are any. */
function editionOf({ chapters, questions }: BankText, { number, updateTime }: Version): BankText {
  const edition = questions.slice(0, questions.length - Math.max(0, IN_RESERVE - number))
  const at = edition.findIndex(({ explanation }) => explanation)
  const first = edition[at]
  if (number && first) edition[at] = { ...first, explanation: `${first.explanation}（${updateTime}修订）` }
  return { chapters, questions: edition }
}

const packageName = (id: number) => `${id}.zip`

export function makeBank(bank: Bank, rank: string, version: Version, titleKey: string) {
  const subject = subjectOf(bank)
  // collision avoidance is the one subject with a higher pass mark
  const customsScore = subject.includes('避碰') ? 80 : 70
  const parts = idsOf(bank).map((id) => {
    const text = editionOf(readBank(bank.parts[id] ?? []), version)
    const items = text.questions.flatMap((question) => [question, ...question.parts])
    const pictures = [...new Set(items.map(({ picture }) => picture).filter(Boolean))]
    return { id, pictures, ...makePart({ id, text, rank, subject, customsScore }, titleKey) }
  })
  const [first, second = first] = parts
  if (!first || !second) throw new Error(`bank ${bank.id} has no parts`)
  // the app practises the own part, and draws sprint set and sprint papers from the related one
  const [own, related] = first.id === bank.id ? [first, second] : [second, first]
  const sprintSet = related.questions.filter(isInSprintSet)

  const data = {
    results: Object.fromEntries(parts.map(({ id, questions }) => [id, questions])),
    extra_data: {
      downloads: parts.map(({ id }) => packageName(id)),
      ...Object.assign({}, ...parts.map(({ topLists }) => topLists)),
      contents: parts.flatMap(({ contents }) => contents),
      nodes: parts.flatMap(({ nodes }) => nodes),
      papers: parts.map(({ paper }) => paper),
      templates: bank.drawnAsAWhole ? [] : parts.flatMap(({ templates }) => templates),
      simplifys: [{ id: bank.id, rank, subject, content_id: related.id, high_frequency: HIGH_FREQUENCY }],
      sprints: related.sprints,
    },
  }
  return {
    version,
    contents: own.contents,
    paper: own.paper,
    /** Thousands of questions: written out once, not for every download */
    reply: JSON.stringify({ code: 0, msg: '操作成功', data }),
    packages: new Map(parts.map(({ id, pictures }) => [packageName(id), pictures])),
    summary: {
      contents: { id: bank.id, name: bank.name, contents_describe: bank.about, qnum: own.questions.length },
      chapter_count: own.contents.length,
      sprint_count: related.sprints.reduce((sum, { list }) => sum + list.length, 0),
      simplify_500: sprintSet.length,
    },
  }
}
