/*
 * Holds the catalogue's question texts against the pictures, papers and word pack that depend on
 * them. The ranks are flattened at load into offers and file names, which give the first two tests
 * their cases. The last test reads the English file alone.
 */
import { expect, test } from 'vitest'
import { ranks } from './catalogue.ts'
import { makeBank } from './makeBank.ts'
import { picture } from './pictures.ts'
import { readBank } from './readBank.ts'
import { wordPack } from './wordPack.ts'

const offers = ranks.flatMap(({ name: rank, banks }) => banks.map((bank) => ({ rank, bank })))
const sources = offers.flatMap(({ bank }) => Object.values(bank.parts).flat())
/**
 * Chapter limits are cut off, so `handling:2,4` and `handling` give one case, read with all its
 * chapters.
 */
const files = [...new Set(sources.map((source) => source.replace(/:.*/, '')))]

test.each(files)('%s.txt is in form, has its pictures, and asks nothing twice', async (file) => {
  const { questions } = readBank([file])
  const items = questions.flatMap((question) => [question, ...question.parts])
  for (const { picture: name } of items) if (name) expect(await picture(name), name).toBeDefined()
  // The picture counts too: the same wording under two pictures makes two questions.
  const texts = questions.map(({ title, picture, options }) => [title, picture, ...options].join())
  expect(texts.filter((text, place) => texts.indexOf(text) < place)).toEqual([])
})

test('every bank can fill its own papers', () => {
  for (const { rank, bank } of offers.filter(({ bank }) => !bank.drawnAsAWhole)) {
    // Version 0 is the smallest edition, with up to two questions of each part held back.
    const { reply } = makeBank(bank, rank, { number: 0, updateTime: '' }, 'SampleTitleKey16')
    const { papers, templates, contents } = JSON.parse(reply).data.extra_data
    const sizes = new Map<number, number>(contents.map(({ id, qnum }: { id: number; qnum: number }) => [id, qnum]))
    for (const paper of papers) {
      const rows: { parent: number; content: number; qnum: number }[] = templates
      // A template that asks 10 of a chapter with 7 can draw only 7, and the sum misses the
      // paper's qnum.
      const drawn = rows
        .filter(({ parent }) => parent === paper.contents)
        .map(({ content, qnum }) => Math.min(qnum, sizes.get(content) ?? 0))
      expect(
        drawn.reduce((sum, count) => sum + count, 0),
        `${rank} ${bank.name}`,
      ).toBe(paper.qnum)
    }
  }
})

test('the word pack knows every word and every question of the English bank', () => {
  const pack = wordPack()
  const { questions } = readBank(['english'])
  for (const { title, options } of questions.flatMap((question) => [question, ...question.parts])) {
    const words = [title, ...options].join(' ').match(/[A-Za-z][A-Za-z0-9-]*/g) ?? []
    expect(words.filter((word) => !pack.has(word))).toEqual([])
    // Whole questions are keys as well, in lower case: `title<br/>a.first<br/>b.second`.
    const query = [title, ...options.map((option, place) => `<br/>${'ABCD'[place]}.${option}`)].join('')
    expect(pack.get(query.toLowerCase())?.dst, title).toMatch(/[一-龥]/)
  }
})
