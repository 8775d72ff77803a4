/**
 * Reads exam outlines as their authors write them. Each file follows the chapters of the question bank of its name:
 *
 *     # 操纵设备              a chapter
 *     ## 锚与缆               a part of it
 *     ### 用锚                what is asked; without knowledge points its texts are still to come
 *     ? 出链长度与锚抓力        a knowledge point; its text follows, "- " begins an item, **strong** words
 *     @ 锚抓力，出链长度        the key words of the questions that are about it
 */
import { readFileSync } from 'node:fs'
import { numeral } from '../../banks/readBank.ts'
import type { Passage } from '../passages.ts'

export interface WrittenPoint {
  title: string
  /** As it is written: Markdown */
  text: string
  keywords: string[]
}
export interface Topic {
  title: string
  keywords: string[]
  points: WrittenPoint[]
}
export interface Chapter {
  name: string
  parts: { name: string; topics: Topic[] }[]
}

function parseOutline(text: string, file: string): Chapter[] {
  const chapters: Chapter[] = []
  for (const [index, line] of text.split('\n').entries()) {
    const [, mark = '', content = ''] = /^(#{1,3}|[?@]) (.+)$/.exec(line) ?? []
    const topics = chapters.at(-1)?.parts.at(-1)?.topics
    const topic = topics?.at(-1)
    const point = topic?.points.at(-1)
    if (!line.trim()) continue
    if (mark === '#') chapters.push({ name: content, parts: [] })
    else if (mark === '##' && chapters.length) chapters.at(-1)?.parts.push({ name: content, topics: [] })
    else if (mark === '###' && topics) topics.push({ title: content, keywords: [], points: [] })
    else if (mark === '?' && topic) topic.points.push({ title: content, text: '', keywords: [] })
    else if (mark === '@' && topic) (point ?? topic).keywords.push(...content.split('，'))
    else if (!mark && point) point.text += `${line}\n`
    else throw new Error(`${file}:${index + 1}: out of place: ${line}`)
  }
  return chapters
}

const strong = (text: string) => text.replace(/\*\*(.+?)\*\*/g, '<b>$1</b>')

export function toHtml(text: string): string {
  const lines = text
    .trim()
    .split('\n')
    .map((line) => (line.startsWith('- ') ? `<li>${strong(line.slice(2))}</li>` : `<p>${strong(line)}</p>`))
  return lines
    .join('')
    .replace(/(<li>.*?<\/li>)(?!<li>)/g, '$1</ul>')
    .replace(/(^|<\/p>|<\/ul>)<li>/g, '$1<ul><li>')
}

const files = ['handling', 'colregs', 'management-a', 'management-b', 'english', 'engine', 'auxiliary']

const readFile = (name: string): Chapter[] =>
  parseOutline(readFileSync(new URL(`./${name}.txt`, import.meta.url), 'utf8'), `${name}.txt`)

/** The chapters of all sources, or of `file:1,3` only those, numbered anew. */
export function readOutline(sources: string[]): Chapter[] {
  const chapters = sources.flatMap((source) => {
    const [name = '', only] = source.split(':')
    const written = readFile(name)
    return only ? only.split(',').flatMap((number) => written[Number(number) - 1] ?? []) : written
  })
  return chapters.map((chapter, at) => ({ ...chapter, name: `第${numeral(at + 1)}章 ${chapter.name}` }))
}

/** What the outlines say, for whoever looks for an answer. */
export const outlinePoints = (): Passage[] =>
  files.flatMap((file) =>
    readFile(file).flatMap(({ name, parts }) =>
      parts
        .flatMap(({ topics }) => topics.flatMap(({ points }) => points))
        .map(({ title, text, keywords }) => ({
          title,
          text: text.trim(),
          keywords: [title, ...keywords],
          source: `考试大纲 ${name}`,
        })),
    ),
  )
