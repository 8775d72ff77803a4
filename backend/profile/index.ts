/** The user's own place: community profile, password, coupons, orders, feedback, what the app knows of them. */

import { picturesOf } from '../resume/crewRecords.ts'
import { SMS_CODE, weChatIdOf } from '../session/index.ts'
import { type Account, crewMember, deleteAccount, findAccount } from '../shared/accounts.ts'
import { page, privacyTexts } from '../shared/legal.ts'
import { businessKinds, ordersOf } from '../shared/purchases.ts'
import { pageOf, type Routes, refused, signedIn } from '../shared/server.ts'
import { stored } from '../shared/stored.ts'
import { invitationCoupons, invitations } from './invitations.ts'

/**
 * Serves the pages about the user: profile, password, coupons, orders, feedback and the overview
 * of collected data. Most answers are worked out on request from the account object, and changes
 * are written straight onto that object. A password change takes two calls in order: the first
 * records that a code was sent to a phone number, the second accepts a code only while that record
 * exists and then removes it. Inviting friends has routes of its own, which are handed out
 * together with these.
 */
const NAME_LENGTH = 10
const BETWEEN_CODES = 10_000
const DAY = 86_400_000

/** When a code was last sent to a number. */
const codesSent = stored('password codes', () => new Map<string, number>())
const opinions = stored('opinions', (): { account: number; content: string }[] => [])

/**
 * Empty text is allowed and means no picture. A missing value becomes the text "undefined", which
 * matches neither case and is refused.
 */
const isOutsideAddress = (text: unknown) => text === '' || /^https?:\/\//.test(String(text))
/**
 * The Swedish locale writes dates as year-month-day, for instance 2025-03-09, in the server's time
 * zone.
 */
const dayText = (time: number) => new Date(time).toLocaleDateString('sv-SE')

/**
 * Only the sample's crew member has these. The days are not a field for the app: the coupon route
 * turns them into a date range that starts today.
 */
const coupons = (account: Account) =>
  account === crewMember
    ? [
        { id: 7, balance: 5, name: '新人代金券', status: '未使用', days: 30 },
        { id: 8, balance: 20, name: '培训报名代金券', status: '未使用', days: 90 },
      ]
    : []

/** Everything of the user that the app collects, and what for. */
const informationOf = ({ phone, name, headUrl, crew, credit }: Account) => [
  { name: '头像', content: headUrl, used_for: '在社区中展示您的形象', scene: '修改资料、发布动态和评论' },
  { name: '昵称', content: name, used_for: '在社区中称呼您', scene: '修改资料、发布动态和评论' },
  { name: '手机号', content: phone, used_for: '注册、登录和找回密码', scene: '登录注册、修改密码' },
  { name: '真实姓名', content: crew?.resume?.name, used_for: '向船公司介绍您', scene: '填写简历' },
  {
    name: '身份证号',
    content: String(crew?.resume?.cardNo ?? '').replace(/^(.{3}).+(.{4})$/, '$1***********$2'),
    used_for: '查询船员证书',
    scene: '填写简历',
  },
  {
    name: '服务簿资历照片',
    content: crew?.service.flatMap(picturesOf)[0],
    used_for: '核实海上资历',
    scene: '填写简历',
  },
  {
    name: '身份证照片',
    content: credit?.card && '已上传正反面',
    used_for: '核实您是简历的本人',
    scene: '信用认证',
  },
  {
    name: '手写签名',
    content: credit?.letter && `${credit.letter.date}签署`,
    used_for: '签署信用承诺书',
    scene: '信用承诺书',
  },
  { name: '收货地址', content: null, used_for: '寄送您购买的图书', scene: '书屋确认订单' },
]

/**
 * An account without a company gets an empty list. The first row carries the phone number of
 * whoever asks.
 */
const companyAccounts = ({ company, phone }: Account) =>
  company
    ? [
        { name: '周建国', position: '管理员', tel: phone, creation: '2024-03-05 09:12:30' },
        { name: '沈梅', position: '船员部', tel: '12000000002', creation: '2025-11-18 14:40:05' },
      ]
    : []

const routes = (): Routes => ({
  'GET /revarad-api/found/dynamic/getUserData': signedIn(({ account }) => {
    const { id, name, phone, headUrl = '', brief = '' } = account
    return { code: 200, data: { id, name, userName: phone, headUrl, brief } }
  }),
  'POST /revarad-api/found/dynamic/updUserData': signedIn(({ account, body }) => {
    const name = String(body.name ?? '').trim()
    // Id and phone are sent back by the app only to be compared; neither can be changed here. The
    // comparison is strict, so an id sent as text is refused.
    if (body.id !== account.id || body.userName !== account.phone) return refused('平台账号不能修改')
    // Spreading counts whole characters: an emoji that has a length of 2 as a string counts as one
    // of the ten.
    if (!name || [...name].length > NAME_LENGTH) return refused(`昵称为1至${NAME_LENGTH}个字`)
    if (!isOutsideAddress(body.headUrl)) return refused('头像地址无效，请重新上传')
    // Runs after all checks, so a refused request changes nothing. A missing brief is stored as
    // empty text.
    Object.assign(account, { name, headUrl: body.headUrl, brief: String(body.brief ?? '') })
    return { code: 200, msg: '修改成功' }
  }),
  // the chat keeps names and pictures of its own; the sample has none to update
  'POST /revarad-api/chat/updateOpenUser': signedIn(({ body }) =>
    body.name && isOutsideAddress(body.headimgurl) ? { code: 200 } : refused('聊天资料无效'),
  ),

  'GET /revarad-api/personal/getParentUser': signedIn(({ account }) => ({
    code: 200,
    data: { upUserId: account.invitedBy ?? '' },
  })),

  // where an invitation leads; its code is written by whoever made the link
  'GET /shareCode': ({ query }) => {
    // The code is put into the page's HTML, so only 1 to 12 capitals and digits get through.
    // Anything else, small letters included, counts as no code, and the page shows its general
    // text instead.
    const code = /^[A-Z\d]{1,12}$/.test(query.code ?? '') ? query.code : ''
    return page('邀请您使用Kelvaro', [
      '船员备考、培训、求职，都在一个应用里。',
      code ? `注册后在“我的”打开“兑换代金券”，填写邀请码 <b>${code}</b>。` : '安装应用并注册，即可开始练习。',
    ])
  },

  'POST /revarad-api/common/sendSMS/modification_pwd': ({ body }) => {
    const phone = String(body.phoneNumber ?? '')
    if (!phone) return refused('请输入手机号')
    if (!findAccount(phone)) return refused('该手机号未注册')
    // A number that never got a code counts as sent to at time 0, which is long enough ago to
    // pass. After that, ten seconds must go by between two codes.
    if (Date.now() - (codesSent.get(phone) ?? 0) < BETWEEN_CODES) return refused('操作过于频繁，请稍后再试')
    // Besides timing the next request, this entry is what allows the password change below.
    codesSent.set(phone, Date.now())
    return { code: 200, msg: '验证码已发送' }
  },
  'POST /revarad-api/restPassword': signedIn(({ account, body }) => {
    if (body.code !== SMS_CODE || !codesSent.has(account.phone)) return refused('验证码错误或已过期')
    // One letter and one digit are required, and nothing but letters and digits may occur. Eight
    // letters alone fail; seven letters and a digit pass.
    if (!/^(?=.*[a-z])(?=.*\d)[a-z\d]{8,16}$/i.test(String(body.password))) return refused('密码为8-16位数字与字母组合')
    // Uses the code up, so another change needs a new one. It comes after the password check, so a
    // badly formed password can be corrected without asking for a second code.
    codesSent.delete(account.phone)
    account.password = body.password
    return { code: 200, msg: '修改成功' }
  }),
  'POST /services/api/function/delete_user/': signedIn(({ account }) => {
    deleteAccount(account)
    return { code: 0, msg: '注销成功' }
  }),

  'POST /revarad-api/system/user/updateOpenId': signedIn(({ account, body }) => {
    const openId = weChatIdOf(body.wxCode)
    if (!openId) return refused('微信授权已失效，请重试')
    account.openId = openId
    return { code: 200, msg: '绑定成功' }
  }),
  'GET /revarad-api/personal/getUserCouponList': signedIn(({ account }) => {
    const rows = coupons(account).map(({ days, ...coupon }) => ({
      ...coupon,
      dateRange: `${dayText(Date.now())}至${dayText(Date.now() + days * DAY)}`,
    }))
    // Invitation coupons bring their own date range, so they skip the step above and go to the
    // front. The total is read afterwards and includes them.
    rows.unshift(...invitationCoupons(account))
    return { code: 200, total: rows.length, rows }
  }),

  'GET /revarad-api/personal/getTypeBusinessList': signedIn(() => ({ code: 200, data: businessKinds })),
  'POST /revarad-api/personal/getOrderList': signedIn(({ account, body, query }) => {
    // Without a kind, the orders of all kinds are listed. Both sides are compared as text, so 3
    // and '3' match.
    const wanted = String(body.commodityBusinessId ?? '')
    const all = ordersOf(account).filter(({ kind }) => !wanted || wanted === String(kind))
    const page = pageOf(all, query)
    // The kind serves only the filter above and is taken off each order before it is sent.
    return { ...page, rows: page.rows.map(({ kind: _, ...order }) => order) }
  }),

  'GET /revarad-api/personal/getCompanyAccountList': signedIn(({ account }) => ({
    code: 200,
    data: companyAccounts(account),
  })),

  'POST /revarad-api/question/submitOpinion': signedIn(({ account, body }) => {
    const content = String(body.content ?? '').trim()
    if (!content) return refused('请输入建议')
    opinions.push({ account: account.id, content })
    return { code: 200, msg: '提交成功' }
  }),

  'GET /revarad-api/personal/getSysConfig': () => ({
    code: 200,
    data: { content: privacyTexts.map((text) => `<p>${text}</p>`).join('') },
  }),
  'GET /services/api/privacy_information/': signedIn(({ account }) => {
    // Empty text and undefined both become null, so an account without a résumé still gets every
    // row, with null for what it lacks.
    const results = informationOf(account).map(({ content, ...kind }) => ({
      ...kind,
      info: { content: content || null },
    }))
    return { count: results.length, results }
  }),
})

export const profile = (): Routes[] => [routes(), invitations()]
