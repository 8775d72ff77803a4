import { $http } from '@/common/ajax'
import { readList } from '@/common/listReply'
import { $once } from '@/common/once'
import type { PayOrderReply } from '@/components/payment/rules'
import type { PayType } from '@/components/payment/variants'
import { xsqzdown } from './api'

/** What the editor hands to the payment. */
export interface Question {
  title: string
  content: string
  /** The text of a JSON list */
  images: string
}

export const putQuestion = ({ title, content, images }: Question, rewardFee: number | string, payChannle: PayType) =>
  $http.post<{ data?: PayOrderReply }>('/found/dynamic/foundDynamic/putQuestion', {
    content,
    imgs: images,
    rewardFee,
    subTitle: '',
    title,
    payChannle,
  })
/** Closes the bounty for good. */
export const settinggood = (bounty: number, answer: number) =>
  $once.get(
    `/found/dynamic/foundDynamic/settinggood/${bounty}/${answer}`,
    {},
    {
      isDone: async () =>
        readList(await xsqzdown(bounty, 1000)).rows.some(({ id, isBest }) => id === answer && isBest === 1),
    },
  )
