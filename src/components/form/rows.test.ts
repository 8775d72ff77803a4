import { expect, test } from 'vitest'
import { isMobile } from '@/common/checks'
import { checksOf, type FormRow } from './rows'

interface Resume {
  name: string
  marriage: number | ''
  phone: string
  photos: string[]
}
const rows: FormRow<Resume>[] = [
  { field: 'name', label: '姓名', need: '请输入姓名' },
  { field: 'marriage', label: '婚姻状况', need: '请选择婚姻状况' },
  { field: 'phone', label: '手机号', check: ({ phone }) => phone !== '' && !isMobile(phone) && '请填写正确的手机号' },
  { field: 'photos', label: '照片', need: '请上传照片' },
]

test.each([
  {
    values: { name: ' ', marriage: '', phone: '1380000000', photos: [] },
    texts: rows.map(({ need }) => need ?? '请填写正确的手机号'),
  },
  { values: { name: '陈海波', marriage: 0, phone: '', photos: ['/a.png'] }, texts: [] },
] as const)('$values fails with $texts, in the order of the rows', ({ values, texts }) => {
  const failed = checksOf(rows, values as unknown as Resume).filter(({ passes }) => !passes)
  expect(failed.map(({ text }) => text)).toEqual(texts)
})
