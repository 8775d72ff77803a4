/**
 * What is to be done once on the back end. A reply can get lost after all has been done, and the user taps again: the same
 * call would then end a follow, or make a second post.
 */
import { markRaw } from 'vue'
import { type Page, quietly, refreshPage, topPage, untilLeft } from '@/platform/pageStack'
import { $http, type ApiResponse, accepted, type CallOptions, done } from './ajax'
import { type ListReply, readList } from './listReply'
import { inTime } from './network'
import { ofUser } from './session'
import { untilSessionEnd } from './token'

/** Gives true, or what there is, where it is done; throws where nobody answers. */
type Look = () => Promise<unknown>
type Find = () => Promise<object[]>

interface OnceOptions extends CallOptions {
  /** For what can be so only once: whether it is so by now */
  isDone?: Look
  /** For what there may be several of: those that say the same, see `sameIn` */
  find?: Find
}

/** One call with all its tries */
interface Wish {
  /** By which the back end knows them */
  key: string
  /** From then on a look goes before each */
  isTried?: true
  /** Finds what they have made, where `find` was given */
  look?: Look
  /** To the last try, until the user has heard it */
  answer?: Promise<ApiResponse>
  /** Where the user has tapped last, maybe on a new page of the same form */
  asker?: Page
}
const known = ofUser(() => ({ wishes: markRaw(new Map<string, Wish>()) }))

/** Milliseconds that a look has before the first try follows it */
const LEAD = 1000
/** Milliseconds of silence after which a look may tell more than the reply */
const SILENCE = 8000

const pause = (time: number) => new Promise<void>((resolve) => setTimeout(resolve, time))

/** Unique for one user, in which the back end reads it. */
export const newKey = () => `${Date.now().toString(36)}${Math.random().toString(36).slice(2)}`

const idOf = (row: { id?: unknown }) => row.id

/** Finds what says the same only from now on. */
async function lookFromNowOn(find: Find): Promise<Look> {
  const before = quietly(find).then(
    (rows) => rows.map(idOf),
    () => undefined,
  )
  await Promise.race([before, pause(LEAD)])
  return async () => {
    const [rows, former] = await Promise.all([find(), before])
    return former && rows.find((row) => !former.includes(idOf(row)))
  }
}

/** What is found takes the reply's place. */
const replyOf = (found: unknown) => (found instanceof Object ? { data: found } : {}) as ApiResponse

/** The reply. While none comes, and where it fails or refuses, what a look finds. */
function answerTo(reply: Promise<ApiResponse>, look: Look): Promise<ApiResponse> {
  const success = reply.then(accepted)
  const hasFailed = success.then(
    () => false,
    () => true,
  )
  const looked = async (): Promise<ApiResponse> => {
    const failed = await Promise.race([hasFailed, pause(SILENCE)])
    if (failed === false) return reply
    const found = await inTime(quietly(look), untilLeft(), SILENCE).catch(() => undefined)
    if (found) return replyOf(found)
    return failed ? reply : looked()
  }
  return Promise.any([success, looked()]).catch(() => reply)
}

const sender =
  (method: 'get' | 'post' | 'delete') =>
  async <Fields = unknown>(
    path: string,
    data: object = {},
    { isDone, find, ...options }: OnceOptions = {},
  ): Promise<ApiResponse<Fields>> => {
    // that user's, whoever is there when it ends
    const { wishes } = known
    const session = untilSessionEnd()
    const words = `${method} ${path} ${JSON.stringify(data)}`
    const wish: Wish = wishes.get(words) ?? { key: newKey() }
    wishes.set(words, wish)
    wish.asker = topPage()

    async function send(): Promise<ApiResponse> {
      if (find) wish.look ??= await lookFromNowOn(find)
      const look = isDone ?? wish.look
      const found = wish.isTried && look && (await inTime(look()))
      if (found) return replyOf(found)
      wish.isTried = true
      // in the body: a header of its own would need every host's leave
      const keyed = method === 'post' ? { ...data, request_id: wish.key } : data
      const reply = $http[method](path, keyed, { session, asker: () => wish.asker, ...options, noToast: true })
      return look ? answerTo(reply, look) : reply
    }
    if (!wish.answer) {
      wish.answer = send()
      const forget = () => {
        wish.answer = undefined
      }
      wish.answer.then((reply) => {
        // where no look can tell, a success that came too late for the user is the answer to their next tap
        const isKept = done(reply) && !isDone && !find
        if (!isKept) forget()
      }, forget)
    }
    const { answer } = wish
    try {
      const reply = await inTime(answer)
      if (!done(reply)) return reply
      // what can be so only once stays known, and the next try begins with a look: another page may still show how it was
      if (isDone) wish.key = newKey()
      else wishes.delete(words)
      return reply
    } catch (error) {
      // the page that the user sees by then shows it all the same
      answer.then(refreshPage, () => {})
      throw error
    }
  }

/**
 * `$http` for what must not be done twice: `$once.post('/apply/addJobRecord', { jobId }, { isDone })`. A second tap
 * meanwhile is the same one, and after a lost reply it is another try, not another deed. What is found done is a success,
 * whatever was answered. The user hears within 15 seconds how it went, by `attempt` or `confirm`: the client tells nothing.
 */
export const $once = { get: sender('get'), post: sender('post'), delete: sender('delete') }

const textOf = (value: unknown) => String(typeof value === 'boolean' ? Number(value) : (value ?? ''))

/** The rows that say the same, in all fields that they have of those that are given. */
export async function sameIn<Row extends object>(list: Promise<ListReply<Row>>, sent: object): Promise<Row[]> {
  return readList(await list).rows.filter((row) => {
    const shared = Object.entries(sent).filter(([field, value]) => value !== undefined && field in row)
    return shared.length > 0 && shared.every(([field, value]) => textOf(row[field as keyof Row]) === textOf(value))
  })
}

/**
 * What a form has saved, in the list where it then stands: `$once.post(path, ship, savedIn(getShips, ship))`. One with an
 * `id` is changed, and is looked for only once nobody answers.
 */
export function savedIn<Row extends object>(list: () => Promise<ListReply<Row>>, sent: { id?: unknown }): OnceOptions {
  const find = () => sameIn(list(), sent)
  return sent.id ? { isDone: async () => (await find())[0] } : { find }
}

/** Whether none of them stands in the list any more; false also where only a part of the list has come. */
export async function isGone(list: Promise<ListReply<{ id?: unknown }>>, ...ids: unknown[]): Promise<boolean> {
  const { rows, total = rows.length } = readList(await list)
  return rows.length >= total && !rows.some((row) => ids.map(String).includes(String(row.id)))
}
