/*
 * Signs users in by password, SMS code or one-click number, and answers what the app then asks
 * about the account. Each way in finds the account by its phone and hands it to `signIn`, whose
 * token lets `signedIn` recognise later calls. The SMS and one-click ways add an account for an
 * unknown number, while the password way refuses it. One-click access tokens and WeChat codes wait
 * in stored maps until they are taken out.
 */
import { createDecipheriv, createHash, randomUUID } from 'node:crypto'
import { type Account, addAccount, findAccount, signIn, signOut } from '../shared/accounts.ts'
import { type Routes, refused, signedIn } from '../shared/server.ts'
import { stored } from '../shared/stored.ts'

export const SMS_CODE = '123456'
const isPhone = (text: unknown) => /^1\d{10}$/.test(String(text))

/** The numbers of the phones that asked for a one-click sign-in, by the access token they were given. */
const carrierNumbers = stored('carrier numbers', () => new Map<string, string>())

/**
 * The first 16 bytes of the decoded text are the IV, the rest is the ciphertext. SHA-256 turns a
 * pass phrase of any length into the 32 bytes that AES-256 needs. Throws on a short IV or bad
 * padding, so the caller has to catch.
 */
function decipherPhone(text: string, passPhrase: string): string {
  const bytes = Buffer.from(text, 'base64')
  const key = createHash('sha256').update(passPhrase).digest()
  const decipher = createDecipheriv('aes-256-cbc', key, bytes.subarray(0, 16))
  return Buffer.concat([decipher.update(bytes.subarray(16)), decipher.final()]).toString()
}

/** By whom WeChat knows the phone's user, by the code that it gave the app; each is good for one time. */
const weChatCodes = stored('WeChat codes', () => new Map<string, string>())

/**
 * Has to read before it deletes; an unknown or already used code gives undefined.
 */
export function weChatIdOf(code: unknown): string | undefined {
  const openId = weChatCodes.get(String(code))
  weChatCodes.delete(String(code))
  return openId
}

const userOf = ({ id, phone, name, openId = '' }: Account) => ({
  userId: id,
  userName: phone,
  nickName: name,
  userDetail: { id, nickName: name, openId },
})

export const session = (env: Record<string, string>): Routes => ({
  'POST /revarad-api/loginH5': ({ body }) => {
    const account = findAccount(body.username)
    if (!account) return refused('该手机号未注册')
    // An account without a password holds '', which an empty input would equal; the first test
    // keeps that from signing in.
    if (!account.password || account.password !== body.password) return refused('手机号或密码错误')
    return { code: 200, msg: '操作成功', token: signIn(account) }
  },

  'POST /services/api/qlsms/send': ({ body }) => {
    let phone = ''
    try {
      phone = decipherPhone(String(body.phone), env.VITE_PHONE_PASS_PHRASE ?? '')
    } catch {
      return refused('手机号解析失败')
    }
    // Deciphering without an error doesn't prove that the text is a phone number, so its form is
    // checked as well.
    return isPhone(phone) ? { code: 0, msg: '验证码已发送' } : refused('请输入正确的手机号')
  },

  'POST /services/api/qlsms/check': ({ body }) =>
    isPhone(body.phone) && body.code === SMS_CODE ? { code: 0, msg: '验证成功' } : refused('验证码错误或已过期', 99999),

  'POST /revarad-api/loginSms': ({ body }) => {
    if (!isPhone(body.username)) return refused('请输入正确的手机号')
    if (body.code !== SMS_CODE) return refused('验证码错误或已过期')
    const known = findAccount(body.username)
    // `known` was looked up before the account is added, so `newUser` is true just for the sign-in
    // that creates it.
    return { code: 200, msg: '操作成功', token: signIn(known ?? addAccount(body.username)), newUser: !known }
  },

  // what the carrier does for the phone that asks: it knows the number of its SIM card
  'POST /stand-ins/carrier': ({ body }) => {
    const accessToken = randomUUID()
    carrierNumbers.set(accessToken, String(body.number))
    return { accessToken, openId: randomUUID() }
  },

  // what WeChat does once its user has agreed
  'POST /stand-ins/wechat-code': () => {
    const code = randomUUID()
    weChatCodes.set(code, `wx-${randomUUID()}`)
    return { code }
  },

  'POST /revarad-api/oneClickLogin': ({ body }) => {
    const phone = carrierNumbers.get(body.accessToken)
    // Deleted ahead of the check, so a refused try uses up the access token too.
    carrierNumbers.delete(body.accessToken)
    if (!phone || !body.openId) return refused('一键登录已失效，请重试')
    return { code: 200, msg: '操作成功', token: signIn(findAccount(phone) ?? addAccount(phone)) }
  },

  'GET /revarad-api/getInfoH5': signedIn(({ account }) => ({ code: 200, msg: '操作成功', user: userOf(account) })),

  'GET /revarad-api/personal/getIsCompany': signedIn(({ account }) => ({ code: 200, data: account.company ? 1 : 0 })),

  'POST /services/api/init_password/': signedIn(({ account, body }) => {
    // A missing password counts as '' and is refused for its length.
    if (String(body.password ?? '').length < 6) return refused('密码长度不能少于6位')
    account.password = body.password
    return { code: 0, msg: '设置成功' }
  }),

  'GET /revarad-api/logout': signedIn(({ account }) => {
    signOut(account)
    return { code: 200, msg: '退出成功' }
  }),
})
