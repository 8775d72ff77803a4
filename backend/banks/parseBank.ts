/**
 * Reads a question bank as its authors write it, one line for each thing:
 *
 *     # 第一章 总则            a chapter
 *     ## 第一节 适用范围        a section of it; a chapter has them for all of its questions or for none
 *     ? 题干                  one right answer       ?? several       ?! right or wrong (正确, 错误)
 *     ?= 背景材料              a case; its questions follow, each beginning with ?-
 *     *A 选项                 an option, the right ones with a star
 *     = 解析                  the explanation; a case itself needs none
 *     @ 关键词，关键词          key words
 *     ^ handling-1.png        the picture, drawn in pictures/handling-1.svg
 *
 * Whatever is not in this form fails with the file's name and the line.
 */

export const SINGLE = 1
export const JUDGEMENT = 2
export const MULTIPLE = 3
export const CASE = 7

const types: Record<string, number> = { '?': SINGLE, '?-': SINGLE, '??': MULTIPLE, '?!': JUDGEMENT, '?=': CASE }

/** What has a text and an answer: a question, or one of a case */
export interface Item {
  line: number
  type: number
  title: string
  options: string[]
  /** The right letters: "B", "ACD" */
  right: string
  explanation: string
  picture: string
}

export interface Question extends Item {
  /** Places in the bank's list of chapters and in that chapter's list of sections */
  chapter: number
  section?: number
  keywords: string[]
  parts: Item[]
}

export interface BankText {
  chapters: { name: string; sections: string[] }[]
  questions: Question[]
}

const LETTERS = 'ABCD'
const LINE = /^(##?|\?[?!=-]?|\*?[A-D]|[=@^]) +(.+)$/

/** What is wrong with a finished question, if anything. */
function faultOf({ type, options, right, explanation }: Item, parts: Item[]): string | undefined {
  if (type === CASE) return parts.length ? undefined : 'a case without questions'
  if (options.length < 2) return 'fewer than two options'
  if (new Set(options).size < options.length) return 'the same option twice'
  if (type === JUDGEMENT && options.join() !== '正确,错误') return 'the options must be 正确 and 错误'
  if (type === MULTIPLE ? right.length < 2 : right.length !== 1) return `${right.length} right options`
  if (!explanation) return 'no explanation'
}

class Reader implements BankText {
  chapters: BankText['chapters'] = []
  questions: Question[] = []
  /** What the next lines belong to */
  private item?: Item

  /** Takes one line; gives what is wrong with it. */
  take(line: number, text: string): string | undefined {
    const [, mark = '', content = ''] = LINE.exec(text) ?? []
    if (!mark) return `not understood: ${text}`
    // the texts are shown as HTML, as Markdown and word by word
    if (/[<>&]/.test(content)) return 'write ＜, ＞ and ＆ in full width'
    if (mark === '#') return this.beginChapter(content)
    if (mark === '##') return this.beginSection(content)
    if (mark.startsWith('?')) return this.beginItem(line, mark, content)
    return this.complete(mark, content)
  }

  private beginChapter(name: string): undefined {
    this.chapters.push({ name, sections: [] })
    this.item = undefined
  }

  private beginSection(name: string): string | undefined {
    const chapter = this.chapters.at(-1)
    if (!chapter) return 'a section without a chapter'
    const begun = this.questions.at(-1)?.chapter === this.chapters.length - 1
    if (begun && !chapter.sections.length) return 'the chapter already has questions without a section'
    chapter.sections.push(name)
    this.item = undefined
  }

  private beginItem(line: number, mark: string, title: string): string | undefined {
    const item: Item = { line, type: types[mark] ?? 0, title, options: [], right: '', explanation: '', picture: '' }
    if (mark === '?-') {
      if (!this.item || this.questions.at(-1)?.type !== CASE) return 'no case for this question'
      this.questions.at(-1)?.parts.push(item)
      this.item = item
      return
    }
    const sections = this.chapters.at(-1)?.sections
    if (!sections) return 'a question without a chapter'
    const chapter = this.chapters.length - 1
    const section = sections.length ? sections.length - 1 : undefined
    const question = { ...item, chapter, section, keywords: [], parts: [] }
    this.questions.push(question)
    this.item = question
  }

  private complete(mark: string, content: string): string | undefined {
    const { item } = this
    if (!item) return 'no question for this line'
    if (mark === '@') {
      this.questions.at(-1)?.keywords.push(...content.split(/[，,、]\s*/))
    } else if (mark === '=' || mark === '^') {
      const field = mark === '=' ? 'explanation' : 'picture'
      if (item[field]) return `a second ${field}`
      item[field] = content
    } else {
      const letter = mark.slice(-1)
      if (letter !== LETTERS[item.options.length]) return `option ${letter} is out of order`
      item.options.push(content)
      if (mark.startsWith('*')) item.right += letter
    }
  }
}

export function parseBank(text: string, file: string): BankText {
  const reader = new Reader()
  const check = (line: number, fault: string | undefined) => {
    if (fault) throw new Error(`${file}:${line}: ${fault}`)
  }
  for (const [index, line] of text.split('\n').entries()) {
    if (line.trim()) check(index + 1, reader.take(index + 1, line.trim()))
  }
  const { chapters, questions } = reader
  for (const question of questions) {
    for (const item of [question, ...question.parts]) check(item.line, faultOf(item, question.parts))
  }
  return { chapters, questions }
}
