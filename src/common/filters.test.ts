import { expect, test } from 'vitest'
import { clamp, clip, maskPhone, question_type, timeLineStr } from './filters'

test.each([
  [clamp('abcdefgh', 6), 'abcdef…'],
  [clamp('abcdef', 6), 'abcdef'],
  [clamp(0, 6), ''],
  [clamp(1234567, 6), '123456…'],
  [clamp('船员⚓️考试👍👍', 7), '船员⚓️考试👍…'],
  [clip('abcdefgh', 6), 'abcdef'],
  [clip(null, 6), ''],
  [maskPhone('13812345678'), '138****5678'],
  [maskPhone(13812345678), '138****5678'],
  [maskPhone(null), ''],
  [question_type(2), '是非'],
  [question_type('2'), '是非'],
  [question_type(3), '单选'],
  [timeLineStr('航运圈'), '航运见闻'],
  [timeLineStr('晒成绩'), '考试交流'],
  [timeLineStr('船员生活'), '船员生活'],
])('%s is %s', (result, expected) => {
  expect(result).toBe(expected)
})
