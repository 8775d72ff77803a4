import { type Check, isFilled, isMobile } from '@/common/checks'
import { parseJson } from '@/common/json'
import type { ShopAddress } from './types'

/** What the field says until an area is chosen; addresses have been stored with it */
export const NO_AREA = '请选择省、市、区'

/** The back end keeps it as a JSON text, in which fields can be missing. */
export function readAddress(text?: string): ShopAddress {
  const { name, phone, area, detail } = parseJson<Partial<ShopAddress>>(text, {})
  return { name: name ?? '', phone: phone ?? '', area: area ?? '', detail: detail ?? '' }
}

export const addressChecks = ({ name, phone, area, detail }: ShopAddress): Check[] => [
  { passes: isFilled(phone), text: '请填写手机号' },
  { passes: isMobile(phone), text: '请填写正确的手机号' },
  { passes: isFilled(name), text: '请填写收件人姓名' },
  { passes: isFilled(area) && area !== NO_AREA, text: '请填写所在地区' },
  { passes: isFilled(detail), text: '请填写收件详细地址' },
]
