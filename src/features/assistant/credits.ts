/** How many questions to the AI the user has left. All pages show the same number. */

import { computed, reactive } from 'vue'
import { userId } from '@/common/session'
import { getUserProfile } from '@/common/userApi'
import { onVisit } from '@/platform/page'

/** As the back end's replies have them */
export interface CreditFields {
  /** Below 0: as many as the user likes, until the date */
  ai_ask_count?: number
  ai_ask_expire_time?: string | null
}

interface Credits {
  user?: number | ''
  /** Missing until it is known */
  count?: number
  expires: string
}
const kept: Credits = reactive({ expires: '' })

/** Takes over what a reply says of the user's credits. */
function takeCredits({ ai_ask_count, ai_ask_expire_time }: CreditFields): void {
  if (ai_ask_count !== undefined) kept.count = ai_ask_count
  if (ai_ask_expire_time !== undefined) kept.expires = ai_ask_expire_time ?? ''
}

async function loadCredits(): Promise<void> {
  const user = userId()
  if (kept.user !== user) Object.assign(kept, { user, count: user === '' ? 0 : undefined, expires: '' })
  if (user === '') return
  const { results } = await getUserProfile<CreditFields>()
  // whoever has no record of any has none, or what a reply has told since
  if (results) takeCredits({ ai_ask_count: kept.count ?? 0, ...results[0] })
}

// the line keeps what it says where the network fails
const refresh = () => loadCredits().catch((error) => console.error(error))

/** After an exchange that has cost one. Found once its reply was lost, it doesn't tell how many are left. */
export const spendCredit = (reply?: CreditFields) =>
  reply?.ai_ask_count === undefined ? refresh() : takeCredits(reply)

const isUnlimited = () => Number(kept.count) < 0

/** Asked for whenever the page shows. */
export function useCredits() {
  onVisit(refresh)
  return {
    refresh,
    /** A number, "不限", or "--" until it is known: what `tishipopup` takes as `cinums` */
    left: computed(() => (isUnlimited() ? '不限' : (kept.count ?? '--'))),
    /** The date on which free asking ends, for who has that */
    until: computed(() => (isUnlimited() ? kept.expires.slice(0, 10) : '')),
  }
}
