/*
 * Checks that a word is coloured literally in the text and never within a tag.
 */
import { expect, test } from 'vitest'
import { markWord } from './markWord'

/**
 * The browser writes the colour `#01a2fd` back in this form, so the expected text must too.
 */
const marked = (text: string) => `<span style="color: rgb(1, 162, 253);">${text}</span>`

test.each([
  ['p', '<p>ship <img src="p1.png"></p>', `<p>shi${marked('p')} <img src="p1.png"></p>`],
  ['1', '1号舱和1号泵<img src="1.png">', `${marked('1')}号舱和${marked('1')}号泵<img src="1.png">`],
  ['<b', 'a &lt;b> c', `a ${marked('&lt;b')}&gt; c`],
  ['(.*', '说(.*说', `说${marked('(.*')}说`],
  ['&', '油&amp;水', `油${marked('&amp;')}水`],
  ['AIS', 'ais', 'ais'],
  ['', '全部', '全部'],
])('%s', (word, html, expected) => {
  expect(markWord(html, word)).toBe(expected)
})
