/** Users invite users: whoever redeems a code gets a coupon, the inviter a share of what the friend buys. */
import { type Account, accountsInUse, crewMember } from '../shared/accounts.ts'
import { whenPaid } from '../shared/pay.ts'
import { type Routes, refused, signedIn } from '../shared/server.ts'
import { stored } from '../shared/stored.ts'
import { earn } from '../shared/wallet.ts'

/**
 * Runs the invitations: redeeming a code writes the inviter's id and the time onto the friend's
 * account, once. The friend's coupon, the inviter's list of friends and the counts are all derived
 * from these two fields instead of being stored. Each later payment by the friend adds a reward
 * and credits the inviter's wallet. The crew member also has a few sample friends and rewards, and
 * the ranking has sample inviters.
 */
const COUPON = 20
const COUPON_DAYS = 7
const SHARE_PERCENT = 10
const DAY = 86_400_000

interface Reward {
  inviter: number
  friend: string
  time: number
  /**
   * Whole hundredths of a yuan; divided by 100 only when sent to the app.
   */
  fen: number
}
const ago = (days: number) => Date.now() - days * DAY
const timeText = (time: number) => new Date(time).toLocaleString('sv-SE')

/**
 * Newest first. New rewards are put at the front, and the detail route sends them in this order
 * without sorting.
 */
const rewards = stored('invitation rewards', (): Reward[] => [
  { inviter: crewMember.id, friend: '海员5521', time: ago(9), fen: 3000 },
  { inviter: crewMember.id, friend: '海员0873', time: ago(3), fen: 734 },
])
/** Friends from before the sample's accounts */
const earlierFriends = [
  { username: '海员5521', time: ago(12) },
  { username: '海员0873', time: ago(5) },
]
/**
 * These amounts are already in yuan, unlike the rewards above.
 */
const earlierInviters = [
  { username: '海员6180', couponCount: 18, amount: 326.5 },
  { username: '海员2947', couponCount: 11, amount: 158 },
]

/** The code under which the user invites others. */
const promoCode = ({ id }: Account): string => (id * 7919 + 46_656).toString(36).toUpperCase()

const invitedBy = (account: Account) => [
  ...accountsInUse()
    .filter((friend) => friend.invitedBy === account.id)
    .map(({ name, invitedAt = 0 }) => ({ username: name, time: invitedAt })),
  ...(account === crewMember ? earlierFriends : []),
]

/**
 * Counts from the moment of redeeming. Of the sample friends, the one from 12 days ago is over and
 * the one from 5 days ago is not.
 */
const isOver = (time: number) => time < ago(COUPON_DAYS)

/** What the user got for a friend's code. */
export const invitationCoupons = ({ id, invitedAt }: Account) =>
  invitedAt
    ? [
        {
          id: 5000 + id,
          balance: COUPON,
          name: '邀请代金券',
          status: isOver(invitedAt) ? '已过期' : '未使用',
          dateRange: `${timeText(invitedAt).slice(0, 10)}至${timeText(invitedAt + COUPON_DAYS * DAY).slice(0, 10)}`,
        },
      ]
    : []

whenPaid((friend, price) => {
  const inviter = accountsInUse().find(({ id }) => id === friend.invitedBy)
  // One percent of a yuan is one fen, so a price in yuan times the percentage is already in fen:
  // 58 yuan give 580 fen, shown as 5.8. Parts of a fen are dropped, and a share that comes to 0
  // leaves no reward.
  const fen = Math.floor(price * SHARE_PERCENT)
  if (!inviter || !fen) return
  rewards.unshift({ inviter: inviter.id, friend: friend.name, time: Date.now(), fen })
  earn(inviter, `推广返佣：${friend.name}`, fen)
})

const rewardsOf = ({ id }: Account) => rewards.filter(({ inviter }) => inviter === id)

/**
 * Adds up in whole fen and divides once at the end, which avoids the rounding errors of adding
 * fractions.
 */
function topInviters() {
  const known = accountsInUse().map((account) => ({
    username: account.name,
    couponCount: invitedBy(account).length,
    amount: rewardsOf(account).reduce((sum, { fen }) => sum + fen, 0) / 100,
  }))
  // Whoever invited nobody is left out. The sort is stable, so on equal counts the sample inviters
  // stay ahead.
  return [...earlierInviters, ...known]
    .filter(({ couponCount }) => couponCount)
    .sort((one, other) => other.couponCount - one.couponCount)
    .slice(0, 10)
}

export const invitations = (): Routes => ({
  'GET /revarad-api/personal/getpromoCode': signedIn(({ account }) => ({
    code: 200,
    data: { code: promoCode(account) },
  })),
  'GET /revarad-api/personal/getInviteUser': () => ({
    code: 200,
    data: [{ name: String(COUPON), shippingMoney: SHARE_PERCENT }],
  }),
  'GET /revarad-api/personal/getInviteCouponCount': signedIn(({ account }) => ({
    code: 200,
    data: invitedBy(account).length,
  })),
  'GET /revarad-api/personal/getInviteCouponDetail': signedIn(({ account }) => ({
    code: 200,
    data: invitedBy(account).map(({ username, time }) => ({
      username,
      creationTime: timeText(time),
      amount: COUPON,
      status: isOver(time) ? '已过期' : '未使用',
    })),
  })),
  'GET /revarad-api/personal/getRewardDetail': signedIn(({ account }) => ({
    code: 200,
    data: rewardsOf(account).map(({ friend, time, fen }) => ({
      username: friend,
      creationTime: timeText(time),
      amount: fen / 100,
    })),
  })),
  'GET /revarad-api/personal/getRewardUserList': () => ({ code: 200, data: topInviters() }),

  'POST /revarad-api/personal/addInviteCoupon/:code': signedIn(({ account, params }) => {
    const code = (params.code ?? '').trim().toUpperCase()
    if (!code) return refused('请输入邀请码')
    // Codes are not stored but computed again for each account. Id 1 gives 7919 + 46656 = 54575,
    // which is 163Z in base 36. The added 46656 is 36 cubed and keeps codes at four characters or
    // more.
    const inviter = accountsInUse().find((one) => promoCode(one) === code)
    if (!inviter) return refused('邀请码不存在')
    if (inviter === account) return refused('不能使用自己的邀请码')
    if (account.invitedBy) return refused('您已领取过代金券')
    // Both fields belong together: the id makes this account the inviter's friend and blocks a
    // second code, and the time starts the coupon's seven days.
    Object.assign(account, { invitedBy: inviter.id, invitedAt: Date.now() })
    return { code: 200, msg: '领取成功', data: COUPON }
  }),
})
