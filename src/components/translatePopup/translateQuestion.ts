/** Translates whole questions. */
import { whileLoading } from '@/platform/toast'
import { findTranslation } from './translations'

const LINE_MARK = '<br/>'

/** A question as the word pack and the translation service know it. A case goes by its title alone. */
export function questionText(title: string, options: { option: string; value: string }[] = []): string {
  return [title, ...options.map(({ option, value }) => `${option}.${value}`)].join(LINE_MARK)
}

/** The service takes the line marks for text, and gives some back with other brackets. */
const mendLineMarks = (text: string) => text.replace(/<br\s*\/?\]|＜br\s*[/／]?\s*＞/gi, LINE_MARK)

/** Gives the translation's paragraphs; none where nobody can be asked and the word pack doesn't have the question. */
export async function translateQuestion(text: string): Promise<string[]> {
  const search = findTranslation(text, text.toLowerCase(), () => {
    whileLoading('加载中...', () => search).catch(() => {}) // the caller tells of it
  })
  return (await search).map(({ dst }) => mendLineMarks(dst))
}
