/*
 * Tests which message an applicant is told first, by taking the first of `applicantChecks` that
 * doesn't pass.
 */
import { expect, test } from 'vitest'
import { applicantChecks } from './applicant'

const phone = '13511112222'
const card_no = '37020219950302123x'

// In the third row the card number is missing too, but "13511" isn't eleven characters long, so
// the phone is told.
test.each([
  [{ name: '', phone: '', card_no: '' }, '手机号码不能为空'],
  [{ name: '周小海', phone, card_no: '' }, '身份证不能为空'],
  [{ name: '周小海', phone: '13511', card_no: '' }, '请输入正确手机号'],
  [{ name: '周小海', phone: 'abcdefghijk', card_no }, '请输入正确手机号'],
  [{ name: '周小海', phone, card_no: '370202950302123' }, '请输入正确的身份证号'],
  [{ name: '周小海', phone, card_no: '十八个字的身份证号码十八个字的身份证' }, '请输入正确的身份证号'],
  [{ name: ' ', phone, card_no }, '姓名不能为空'],
  [{ name: '周小海', phone, card_no }, undefined],
])('%o: %s', (applicant, text) => {
  expect(applicantChecks(applicant).find(({ passes }) => !passes)?.text).toBe(text)
})
