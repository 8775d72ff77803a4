/** What the AI has to say about a question: Markdown, made of what its authors wrote about it and about its neighbours. */

import type { KnownQuestion } from '../banks/questions.ts'
import { wordPack } from '../banks/wordPack.ts'

/**
 * An option's letter is its place in this string, so place 0 is A and place 3 is D.
 */
const LETTERS = 'ABCD'

const isRight = ({ right }: KnownQuestion, place: number) => right.includes(LETTERS.charAt(place))
const optionLines = ({ options }: KnownQuestion) => options.map((option, place) => `${LETTERS[place]}. ${option}`)
const answerOf = (question: KnownQuestion) =>
  optionLines(question)
    .filter((_, place) => isRight(question, place))
    .join('；')

/** Questions with the same key words, the nearest first. */
function relatedTo(question: KnownQuestion, bank: KnownQuestion[]): KnownQuestion[] {
  // Counts the other question's key words that this one has too. It serves as filter and as rank,
  // since 0 drops a question.
  const inCommon = ({ keywords }: KnownQuestion) => keywords.filter((word) => question.keywords.includes(word)).length
  // filter makes a new array, so sorting leaves the bank's own order alone. Equal counts keep that
  // order, because sort is stable.
  return bank
    .filter((other) => other !== question && other.options.length && inCommon(other))
    .sort((a, b) => inCommon(b) - inCommon(a))
}

function explain(question: KnownQuestion): string {
  // Cuts after each full stop or semicolon and keeps the mark. “甲；乙。丙。” gives the reason “甲；” and
  // the details “乙。” and “丙。”. An empty explanation matches nothing, which leaves the reason empty
  // and the list of details out.
  const [reason = '', ...details] = question.explanation.match(/[^。；]+[。；]?/g) ?? []
  const { subject, chapterName, keywords } = question
  return [
    `### 正确答案：${answerOf(question)}`,
    `**依据**\n${reason}`,
    ...(details.length ? [`**要点**\n\n${details.map((detail) => `- ${detail}`).join('\n')}`] : []),
    `**考查范围**\n${[subject, chapterName, keywords.join('、')].filter(Boolean).join(' · ')}`,
  ].join('\n\n')
}

const compare = (question: KnownQuestion) =>
  [
    ...optionLines(question).map((line, place) => `- ${isRight(question, place) ? `**${line}**　✓` : `${line}　✗`}`),
    `\n**怎样区分**\n${question.explanation}`,
  ].join('\n')

function practise(question: KnownQuestion, bank: KnownQuestion[]): string {
  const sameChapter = bank.filter(({ chapter, options }) => chapter === question.chapter && options.length)
  // Related questions come before those of the same chapter. The chapter list still holds the
  // question itself, so it is filtered out here.
  const others = [...relatedTo(question, bank), ...sameChapter].filter((other) => other !== question)
  // A question may be both related and in the chapter. The Set keeps its first place, and because
  // it works before the cut to three, a duplicate doesn't use up an example.
  const examples = [...new Set(others)]
    .slice(0, 3)
    .map((other, index) => `**${index + 1}. ${other.title}**\n答案：${answerOf(other)}\n${other.explanation}`)
  return [`**本题知识点**\n${question.explanation}`, '### 举一反三', ...examples].join('\n\n')
}

/** Words up to this length are everyday ones */
const EVERYDAY = 5

function listWords({ title, options }: KnownQuestion): string {
  // Lower case makes “Anchor” and “anchor” one word, and a hyphenated word stays whole. A text
  // without Latin letters gives null, from which Set makes an empty set, and the result is an
  // empty string.
  const words = new Set(
    [title, ...options]
      .join(' ')
      .toLowerCase()
      .match(/[a-z-]+/g),
  )
  const lines = [...words].flatMap((word) => {
    const [symbol] = wordPack().get(word)?.dict?.word_result.simple_means.symbols ?? []
    // A word needs an entry in the pack and at least six letters: “cargo” is left out, “anchor”
    // stays if the pack has it. The empty array makes flatMap drop the word.
    if (!symbol || word.length <= EVERYDAY) return []
    const meanings = symbol.parts.map(({ part, means }) => `${part} ${means.join('，')}`).join('；')
    return [`- **${word}** /${symbol.ph_am}/ ${meanings}`]
  })
  return lines.join('\n')
}

/** By the names under which the app asks for them */
export const explanations: Record<string, (question: KnownQuestion, bank: KnownQuestion[]) => string> = {
  jiangjie: explain,
  fenxi: compare,
  gonggu: practise,
  cihui: listWords,
}
