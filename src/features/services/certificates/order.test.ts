import { expect, test } from 'vitest'
import { useFieldChecks } from '@/common/checks'
import { checksOf } from '@/components/form/rows'
import { keptOf, type OrderInput, rows } from './order'

const card_no = '37020219900101123x'

test.each([
  ['', '', { phone: '手机号码不能为空', card_no: '身份证不能为空' }],
  ['13800000000', '370202900101123', { card_no: '请输入正确的身份证号' }],
  ['23800000000', card_no, { phone: '请输入正确手机号' }],
  ['19900000000', card_no, {}],
])('phone "%s" and identity number "%s": %o', (phone, card, faults) => {
  const filled: OrderInput = {
    name: '陈海波',
    phone,
    card_no: card,
    address: '山东省',
    addressDetail: '66号',
    sailPassword: 'secret',
  }
  const { errors, pass } = useFieldChecks(() => checksOf(rows, filled))
  pass()
  expect(errors.value).toEqual(faults)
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
