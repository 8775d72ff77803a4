/** Questions with a reward: listed once it is paid, closed when the asker has chosen the best answer. */

import { accountWith } from '../shared/accounts.ts'
import { newOrder } from '../shared/pay.ts'
import { type Routes, refused, signedIn } from '../shared/server.ts'
import { earn } from '../shared/wallet.ts'
import { readPictures } from './posts.ts'
import { tables } from './tables.ts'

const dynamic = '/revarad-api/found/dynamic/foundDynamic'

/**
 * The form is checked in full before newOrder, and the post is added only inside onPaid, so an
 * order that is left unpaid puts nothing into the list of bounties.
 */
const ask = signedIn(({ account, body }) => {
  const title = String(body.title ?? '').trim()
  const content = String(body.content ?? '')
  const imgs = readPictures(body.imgs, 2)
  // The pattern is needed beside Number, which would also take "1e3" or " 5 ". "0.50" fits the
  // pattern but falls under the lower limit of 1; "12.345" fails on its third decimal.
  const isAmount = /^\d{1,6}(\.\d{1,2})?$/.test(String(body.rewardFee))
  const price = Number(body.rewardFee)
  if (!isAmount || price < 1) return refused('悬赏金额不能低于1元')
  if (!title || !content.trim() || imgs === undefined) return refused('问题内容不完整，请返回修改')
  const question = { userId: account.id, type: 'xsl' as const, title, sub: '', content, imgs, rewardFee: price }
  return newOrder(account, {
    title: `悬赏令：${title}`,
    price,
    totalFee: Math.round(price * 100),
    payChannel: body.payChannle,
    onPaid: () => tables.posts.add(question),
  })
})

const award = signedIn(({ account, params }) => {
  const post = tables.posts.find(params.id)
  const answer = tables.comments.find(params.answer)
  // A reply to an answer carries a replyId and cannot win; nor can an answer to another question.
  if (!post?.rewardFee || answer?.postId !== post.id || answer.replyId) return refused('回答不存在')
  if (post.userId !== account.id) return refused('只有提问者可以设置最佳')
  if (post.best) return refused('该悬赏已完成，不可再次修改')
  // Set before the money is credited: from here on a repeated call stops at the check above, so
  // the reward is paid once. A rewardFee of 12.5 is credited as 1250.
  post.best = answer.id
  const winner = accountWith(answer.userId)
  if (winner) earn(winner, `悬赏奖金：${post.title}`, Math.round(post.rewardFee * 100))
  return { code: 200, msg: '设置成功' }
})

export const bounties = (): Routes => ({
  [`POST ${dynamic}/putQuestion`]: ask,
  [`GET ${dynamic}/settinggood/:id/:answer`]: award,
})
