/** Real-name reports of bad practice. */
import type { Account } from '../shared/accounts.ts'
import { type Routes, refused, signedIn } from '../shared/server.ts'
import { stored } from '../shared/stored.ts'
import { timeText } from './tables.ts'

interface Exposure {
  id: number
  user: number
  /** The author's name and identity number at the time */
  revarad: string
  card_no: string
  title: string
  content: string
  tags: string
  images: string
  time: number
  /**
   * Goes up when the report is asked for by id, not when it appears in the full list.
   */
  browse_count: number
}
const exposures = stored('exposures', (): Exposure[] => [
  {
    id: 1,
    user: 0,
    revarad: '林一舟',
    card_no: '330902199803124519',
    title: '中介收取“占位费”后失联',
    content:
      '对方自称可以安排远洋集装箱船三副，要求先交两千元占位费，收款方是个人账户。付款后先说船期推迟，随后不再回复。已向公安机关报案，提醒大家：面试前不要交任何费用。',
    tags: '骗取中介费,虚假宣传',
    images: '',
    time: Date.now() - 5 * 86_400_000,
    browse_count: 316,
  },
])

/** Only its ends are for others to read. */
const maskedCard = (card: string) =>
  card.replace(/^(.{3}).*(.{4})$/, (_, start, end) => `${start}${'*'.repeat(11)}${end}`)
/** By the resume; nothing where there is none. */
function creditOf({ crew }: Account) {
  // An account may have no crew or no resume; the empty object then leaves both fields undefined.
  const { name, cardNo } = crew?.resume ?? {}
  return cardNo ? { name, card_no: cardNo } : undefined
}

/**
 * Empty parts are dropped before counting, so "a,,b" has two items, and a missing text is an empty
 * list, which fits.
 */
const isListOf = (text: unknown, most: number, fits: (item: string) => boolean) => {
  const items = String(text ?? '')
    .split(',')
    .filter(Boolean)
  return items.length <= most && items.every(fits)
}

const expose = signedIn(({ account, body }) => {
  const title = String(body.title ?? '').trim()
  const content = String(body.content ?? '').trim()
  const { tags = '', images = '' } = body
  if (!title || !content || title.length > 50 || content.length > 800) return refused('请输入发布内容', 99999)
  const fits = isListOf(tags, 3, Boolean) && isListOf(images, 3, (address) => /^https?:\/\//.test(address))
  if (!fits) return refused('标签或图片有误', 99999)
  if (account.muted) return refused('您已被禁言', 99999)
  // Name and card number are copied into the report now, so a later change of the resume leaves it
  // as it was. Without a card number in the resume, the account name is used and card_no stays
  // empty.
  const credit = creditOf(account)
  const exposure = {
    id: exposures.length + 1,
    user: account.id,
    revarad: String(credit?.name ?? account.name),
    card_no: String(credit?.card_no ?? ''),
    title,
    content,
    tags,
    images,
    time: Date.now(),
    browse_count: 0,
  }
  // The id is the length plus one, which stays unique only as long as reports are appended and
  // none is taken out.
  exposures.push(exposure)
  return { code: 0, data: { id: exposure.id } }
})

export const exposureRoutes = (): Routes => ({
  'POST /services/api/revarad_exposure/': expose,
  'GET /services/api/revarad_exposure/': ({ query }) => {
    const results = exposures
      .filter(({ id }) => !query.id || id === Number(query.id))
      .map((exposure) => {
        // a list is no look at one
        if (query.id) exposure.browse_count += 1
        // The count has been raised before this copy, so the reader's own look is included. The
        // raw time is left out in favour of creation, and card_no has to follow the spread, or the
        // full number would overwrite the masked one.
        const { time, ...shown } = exposure
        return { ...shown, card_no: maskedCard(exposure.card_no), creation: timeText(time), status: 1 }
      })
    return { count: results.length, results }
  },
})
