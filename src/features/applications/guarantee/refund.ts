/** A refund of an agency fee: who sees what of it, and how long the company may take. */
import { parseChinaTime } from '@/common/dates'
import { toFen } from '@/common/money'

const ASKED = 3
export const MEDIATED = 31
const SECONDS_TO_ANSWER = 432_000

/** What is left to the company; nothing where the request has no time. */
export function countdownText(asked: string | undefined, now: number): string {
  const since = Math.floor(now / 1000) - Math.floor(parseChinaTime(asked) / 1000)
  if (Number.isNaN(since)) return ''
  const left = Math.max(0, SECONDS_TO_ANSWER - since)
  const [days, hours, minutes] = [left / 86_400, (left % 86_400) / 3600, (left % 3600) / 60].map(Math.trunc)
  return `倒计时：${days}天${hours}时${minutes}分`
}

type Side = 'crew' | 'company'
const notices: Record<number, Record<Side, string[]>> = {
  [ASKED]: {
    crew: ['您已发起退款申请，企业会于5天内处理', '企业如未操作，平台将自动同意退款申请。'],
    company: ['船员已发起退款申请，请尽快操作确认', '如未操作，平台将自动同意船员退款申请。'],
  },
  [MEDIATED]: {
    crew: [
      '由于企业拒绝退款，平台已介入，请耐心等待！',
      '我们将在3个工作日内进行调解处理，请妥善保留好凭证，请保持电话通畅',
    ],
    company: ['平台介入中，请耐心等待~', '我们将在3个工作日内进行调解处理，请保持电话通畅！'],
  },
}
export function noticeOf(status: number, side: Side, asked: string | undefined, now = Date.now()): string[] {
  const lines = notices[status]?.[side] ?? []
  return status === ASKED ? [...lines, countdownText(asked, now)].filter(Boolean) : lines
}

/** In yuan. Half of the service fee comes back; without both amounts there is no total. */
export function refundOf(all?: string, service?: string): { total: number; service: number } | undefined {
  if (!all || !service) return undefined
  const half = toFen(service) / 2
  return { total: Math.round(toFen(all) + half) / 100, service: Math.round(half) / 100 }
}

export const picturesOf = (addresses?: string | null): string[] => (addresses ? addresses.split(',') : [])
