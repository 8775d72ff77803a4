/** A downloaded bank as rows of the database: which ids it holds, under which keys, and how its rows are cut and joined. */

/** One question, with all the fields that the back end sent. */
// biome-ignore lint/suspicious/noExplicitAny: described where questions are read
export type QuestionRecord = { id: number; type: number; title: string } & Record<string, any>

export interface QuestionBankData {
  /** Questions by the id of their bank; a two-part bank has two */
  results: Record<string, QuestionRecord[]>
  // biome-ignore lint/suspicious/noExplicitAny: described where the extra part is read
  extra_data: Record<string, any>
}

type Id = number | string | null | undefined

export interface BankIds {
  contentsId: Id
  /** The ids of a two-part bank in the order in which its rows were written; a list, or a text with commas */
  relations?: readonly Id[] | string | null
  /** The other half, where `relations` doesn't tell */
  otherId?: Id
}

interface BankRow {
  content: string
  contentsId: string
}

const SLICE = 500
const PIECE = 500_000

const textOf = (id: Id) => String(id ?? '').trim()

/** The ids of a relations list, or of its text form, without blanks and empty entries. */
export function relationsOf(relations: BankIds['relations']): string[] {
  const list = typeof relations === 'string' ? relations.split(',') : (relations ?? [])
  return list.map(textOf).filter((id) => id && id !== 'undefined' && id !== 'null')
}

/** The ids whose questions a bank holds: its own, and the other half of a two-part bank. */
export function bankGroup({ contentsId, relations, otherId }: BankIds): string[] {
  const own = textOf(contentsId)
  const related = relationsOf(relations)
  const others = related.length ? related : relationsOf([otherId])
  const group = [...new Set(others.includes(own) ? others : [own, ...others])]
  if (group.length > 2) throw new Error(`题库分组有误：${group.join()}`)
  return group
}

/** The other half of a two-part bank, as the stored records hold it. */
export function otherIdOf(bank: BankIds): number | '' {
  const other = relationsOf(bank.relations).find((id) => id !== textOf(bank.contentsId) && !Number.isNaN(Number(id)))
  return other === undefined ? '' : Number(other)
}

/** The keys that the rows of a bank carry in `contentsId`. */
export function rowKeys([first = '', second]: string[]) {
  return {
    extra: `${first}${second ?? ''}_extra_data`,
    parts:
      second === undefined
        ? [{ id: first, key: first }]
        : [
            { id: first, key: `${first}${second}A` },
            { id: second, key: `${first}${second}B` },
          ],
  }
}

/** A piece never ends within a character that takes two units, which the database would spoil. */
function* cut(text: string): Generator<string> {
  for (let start = 0, end: number; start < text.length; start = end) {
    end = start + PIECE
    const last = text.charCodeAt(end - 1)
    if (last >= 0xd800 && last < 0xdc00) end -= 1
    yield text.slice(start, end)
  }
}

/** The rows of a bank, in the order in which they are read back. Fails when a part of it is missing. */
export function bankRows(group: string[], bank: QuestionBankData): BankRow[] {
  const keys = rowKeys(group)
  const rows = [...cut(JSON.stringify(bank.extra_data))].map((content) => ({ content, contentsId: keys.extra }))
  for (const { id, key } of keys.parts) {
    const questions = bank.results[id]
    if (!Array.isArray(questions)) throw new Error(`题库缺少试题：${id}`)
    for (let start = 0; start < questions.length; start += SLICE) {
      rows.push({ content: JSON.stringify(questions.slice(start, start + SLICE)), contentsId: key })
    }
  }
  return rows
}

function parse(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return undefined
  }
}

/** The questions of all slices in order. A damaged slice is left out, the others still count. */
export function joinQuestions(slices: string[]): QuestionRecord[] {
  return slices.map(parse).filter(Array.isArray).flat()
}

export function joinContents(pieces: string[]): Record<string, unknown> {
  return (parse(pieces.join('')) as Record<string, unknown> | undefined) ?? {}
}
