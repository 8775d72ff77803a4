/** What the wheel shows until a campaign fills it. */
import type { Component } from 'vue'
import IconBag from '~icons/ph/backpack-duotone'
import IconBook from '~icons/ph/book-open-duotone'
import IconMug from '~icons/ph/coffee-duotone'
import IconSpin from '~icons/ph/compass-rose-duotone'
import IconLamp from '~icons/ph/flashlight-duotone'
import IconThanks from '~icons/ph/hand-heart-duotone'
import IconPhone from '~icons/ph/phone-duotone'
import IconTicket from '~icons/ph/ticket-duotone'
import IconUmbrella from '~icons/ph/umbrella-duotone'

interface Prize {
  /**
   * Empty for the middle cell, which has an icon but no prize.
   */
  name: string
  image: Component
  /** Clockwise from the top left; 10 is the middle */
  index: number
}

/**
 * `cells` looks the prizes up by `index`, so their order here is free. Its rows are 1, 2, 3, then
 * 8, 10, 4, then 7, 6, 5, which runs clockwise around the middle. A prize with an index outside
 * these, such as 9, would appear nowhere, and two with the same index would both be taken and push
 * the later cells on by one.
 */
const prizes: Prize[] = [
  { name: '培训代金券', image: IconTicket, index: 1 },
  { name: '保温杯', image: IconMug, index: 2 },
  { name: '避碰规则', image: IconBook, index: 3 },
  { name: '防水背包', image: IconBag, index: 4 },
  { name: '谢谢参与', image: IconThanks, index: 5 },
  { name: '头灯', image: IconLamp, index: 6 },
  { name: '话费10元', image: IconPhone, index: 7 },
  { name: '雨伞', image: IconUmbrella, index: 8 },
  { name: '', image: IconSpin, index: 10 },
]

/** The prizes in the order of the cells, row by row. */
export const cells = [1, 2, 3, 8, 10, 4, 7, 6, 5].flatMap((place) => prizes.filter(({ index }) => index === place))

export const awards = [
  { name: '培训代金券', creation_time: '2026-12-28 10:15', user_get: { name: '海员1027' } },
  { name: '保温杯', creation_time: '2026-12-27 20:41', user_get: { name: '海员3365' } },
]

/**
 * Both classes below share this one array, so changing it in place would show on both.
 */
const tags = [{ title: '定金报名' }, { title: '报名优惠' }]
export const classes = [
  {
    logo: '',
    name: '值班水手适任培训',
    tags,
    school: { name: '胶州湾船员培训学校' },
    price: '8800',
    data: { discount_price: '8300' },
  },
  {
    logo: '',
    name: 'GMDSS通用操作员培训',
    tags,
    school: { name: '东海航海培训中心' },
    price: '5600',
    data: { discount_price: '' },
  },
]
