import { expect, test } from 'vitest'
import { faultOf, keptOf } from './order'

const card_no = '37020219900101123x'

test.each([
  ['', '', '手机号码不能为空'],
  ['13800000000', '', '身份证不能为空'],
  ['1380000000', card_no.slice(1), '请输入正确的身份证号'],
  // formerly refused without a word
  ['13800000000', '370202900101123', '请输入正确的身份证号'],
  ['23800000000', card_no, '请输入正确手机号'],
  ['19900000000', card_no, undefined],
])('phone "%s" and identity number "%s": %s', (phone, card, fault) => {
  expect(faultOf({ phone, card_no: card })).toBe(fault)
})

test('the password is kept nowhere', () => {
  const form = {
    name: '陈海波',
    phone: '13800000000',
    card_no,
    address: '山东省青岛市市南区',
    addressDetail: '江西路66号',
  }
  expect(keptOf({ ...form, sailPassword: 'secret', remark: '' })).toEqual(form)
})
