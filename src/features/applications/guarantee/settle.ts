/** The three ways in which a refund is settled, each asked once more before it is sent. */
import type { ApiResponse } from '@/common/ajax'
import { confirm } from '@/common/confirm'
import { type Outcome, succeed } from '@/common/submitOnce'
import { goBack } from '@/platform/pageStack'

const steps = {
  agree: {
    title: '确认退款',
    text: '确认退款后，中介费于2个工作日内，汇款到船员账户',
    yes: '确认退款',
    success: '确认成功',
  },
  refuse: {
    title: '拒绝退款',
    text: '拒绝退款后，平台将介入，会在3个工作日内进行调解，请保持电话通畅！',
    yes: '确认拒绝',
    success: '提交成功',
  },
  withdraw: { title: '取消退款', text: '', yes: '取消退款', success: '取消成功' },
}

/** Once it is done, the page leaves. */
export async function settle(step: keyof typeof steps, deed: () => Promise<ApiResponse>): Promise<Outcome> {
  const { success, ...question } = steps[step]
  return (await confirm({ ...question, no: '关闭', deed })) && succeed(success, 1000, goBack)
}
