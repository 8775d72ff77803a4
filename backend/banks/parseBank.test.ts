/*
 * Checks the bank format from both sides: one well-formed sample is read into chapters and
 * questions, and a row of broken ones must each fail at the right line. The broken ones are mostly
 * made from one small valid question by changing or adding a single thing.
 */
import { expect, test } from 'vitest'
import { parseBank } from './parseBank.ts'

const bank = `
# 第一章 信号
## 第一节 号灯
? 右舷灯是什么颜色？
^ signals-1.png
A 红
*B 绿
= 右舷灯为绿色，左舷灯为红色。
@ 舷灯，右舷
?? 哪些是号型？
*A 球体
*B 圆锥体
C 号旗
= 号旗不是号型。

# 第二章 案例
?= 甲船在雾中航行。
?- 应鸣放什么声号？
*A 一长声
B 两短声
= 机动船对水移动时每次鸣放一长声。
@ 雾号
`

test('a bank as it is written becomes chapters and questions', () => {
  const { chapters, questions } = parseBank(bank, 'signals.txt')
  expect(chapters).toEqual([
    { name: '第一章 信号', sections: ['第一节 号灯'] },
    { name: '第二章 案例', sections: [] },
  ])
  const [lamp, shapes, fog] = questions
  expect(lamp).toMatchObject({ type: 1, right: 'B', picture: 'signals-1.png', section: 0, keywords: ['舷灯', '右舷'] })
  expect(shapes).toMatchObject({ type: 3, right: 'AB', options: ['球体', '圆锥体', '号旗'] })
  // The second chapter has no sections, hence undefined and not 0. The key words stand below the
  // part but go to the case.
  expect(fog).toMatchObject({ type: 7, chapter: 1, section: undefined, keywords: ['雾号'] })
  expect(fog?.parts).toMatchObject([{ title: '应鸣放什么声号？', right: 'A' }])
})

const question = '# 章\n? 题\n*A 一\nB 二\n= 因为\n'

// Faults of a single line are reported there, those of a finished question at the line where it
// begins: a missing star gives 2, a misplaced letter 4.
test.each([
  ['a line without a mark', '# 章\n题', 2],
  ['a question before the first chapter', '? 题', 1],
  ['no right option', question.replace('*', ''), 2],
  ['two right options where one is asked for', question.replace('B', '*B'), 2],
  ['options out of order', question.replace('B', 'C'), 4],
  ['no explanation', question.replace('= 因为', ''), 2],
  ['a second explanation', `${question}= 所以`, 6],
  ['a part without its case', `${question}?- 题`, 6],
  ['a case without parts', `${question}?= 案例`, 6],
  ['a section after questions without one', `${question}## 节`, 6],
  ['a character that HTML would take for its own', question.replace('一', 'GM<0'), 3],
])('%s fails with its line', (_, text, line) => {
  expect(() => parseBank(text, 'bank.txt')).toThrow(`bank.txt:${line}: `)
})
