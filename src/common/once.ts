/**
 * What is to be done once on the back end. A reply can get lost after all has been done, and the user taps again: the same
 * call would then end a follow, or make a second post.
 */
import { emitLate, reread, untilLeft } from '@/platform/pageStack'
import { $http, type ApiResponse, accepted, type CallOptions, done } from './ajax'
import { type ListReply, readList } from './listReply'
import { inTime } from './network'
import { ofUser } from './session'
import { untilSessionEnd } from './token'

interface Try {
  reply: Promise<ApiResponse>
  isOver: boolean
}
interface Wish {
  key: string
  /** The ids of those that said the same before the first try; undefined where nobody could tell */
  before?: Promise<Set<unknown> | undefined>
}
const known = ofUser(() => ({ tries: new Map<string, Try>(), wishes: new Map<string, Wish>() }))

/** Milliseconds of silence after which a look may tell more than the reply */
const SILENCE = 8000
/** The same for a look before the deed, which goes on without it */
const LOOK = 5000

const idOf = (row: { id?: unknown }) => row.id

/** What is found takes the reply's place. */
const replyOf = (found: unknown) => (found instanceof Object ? { data: found } : {}) as ApiResponse

/** What the last try has come to; nothing where it isn't done. */
async function outcomeOf({ reply, isOver }: Try, isDone?: () => Promise<unknown>): Promise<ApiResponse | undefined> {
  const found = await isDone?.()
  if (found) return replyOf(found)
  // it is still on its way, or nothing else can tell
  const late = isOver && found !== undefined ? undefined : await reply.catch(() => undefined)
  return late && done(late) ? late : undefined
}

/** The reply; where it fails, refuses or doesn't come, what a look finds. */
async function answerTo(reply: Promise<ApiResponse>, isDone?: () => Promise<unknown>): Promise<ApiResponse> {
  const isDoneSo = await inTime(reply, untilLeft(), SILENCE).then(done, () => false)
  if (isDoneSo || !isDone) return reply
  const look = async () => {
    const found = await reread(isDone)
    return found ? replyOf(found) : reply
  }
  return Promise.any([reply.then(accepted), look()]).catch(() => reply)
}

/**
 * `await attempt(once('follow 7', (untold) => $http.post(path, {}, untold), () => isFollowed(7)))`. What `isDone` finds
 * done is a success, whatever became of the reply; it gives false, or else what there is, and undefined where it can't
 * tell. Under a name that was tried before it is asked first, and nothing is sent while the last try may still arrive. The
 * user hears within 15 seconds how it went, by `attempt` or `confirm`: the client tells nothing.
 */
export async function once<Reply extends ApiResponse>(
  name: string,
  send: (untold: CallOptions) => Promise<Reply>,
  isDone?: () => Promise<unknown>,
): Promise<Reply> {
  // that user's, whoever is there when it ends
  const { tries } = known
  const last = tries.get(name)
  let isTold = false
  async function work(): Promise<ApiResponse | undefined> {
    // the first try goes out with the tap
    const earlier = last && (await outcomeOf(last, isDone))
    if (earlier || isTold) return earlier
    const sent = { reply: send({ noToast: true }), isOver: false }
    const end = () => {
      sent.isOver = true
    }
    sent.reply.then(end, end)
    tries.set(name, sent)
    return answerTo(sent.reply, isDone)
  }
  try {
    const reply = await inTime(work() as Promise<Reply>)
    // nothing would tell the next wish of this name from this one
    if (!isDone && done(reply as ApiResponse)) tries.delete(name)
    return reply
  } catch (error) {
    isTold = true
    // the page that the user sees by then shows it all the same
    tries.get(name)?.reply.then(emitLate, () => {})
    throw error
  }
}

/** Unique for one user, in which the back end reads it. */
export const newKey = () => `${Date.now().toString(36)}${Math.random().toString(36).slice(2)}`

interface OnceOptions extends CallOptions {
  /** Whether it is so by now, for what can be so only once: see `once` */
  isDone?: () => Promise<unknown>
  /** Those that say the same, for what may be there several times: see `sameIn` */
  find?: () => Promise<object[]>
}

/**
 * `$http.post` for what must not be done twice: `postOnce('/apply/addJobRecord', { jobId }, { isDone })`. All tries for the
 * same words have one `request_id`, by which the back end knows them; after a success the same words are another wish.
 * `isDone` or `find` helps where the back end doesn't, and finds it before a failure is told.
 */
export async function postOnce<Fields = unknown>(
  path: string,
  data: object,
  { isDone, find, ...options }: OnceOptions = {},
): Promise<ApiResponse<Fields>> {
  const { wishes } = known
  const session = untilSessionEnd()
  const words = JSON.stringify([path, data])
  const wish: Wish = wishes.get(words) ?? { key: newKey() }
  wishes.set(words, wish)
  const send = async (untold: CallOptions) => {
    if (find) {
      const ids = async () => new Set((await inTime(find(), untilLeft(), LOOK)).map(idOf))
      wish.before ??= reread(ids).catch(() => undefined)
      await wish.before
    }
    // in the body: a header of its own would need every host's leave
    return $http.post<Fields>(path, { ...data, request_id: wish.key }, { session, ...options, ...untold })
  }
  const isMade = async () => {
    const before = await wish.before
    return before && find && ((await find()).find((row) => !before.has(idOf(row))) ?? false)
  }
  const reply = await once(wish.key, send, isDone ?? (find && isMade))
  if (done(reply)) wishes.delete(words)
  return reply
}

/** Something that the user can change as well: then it has an `id`, and may arrive twice. It stands in `list`. */
export const saveOnce = (path: string, thing: { id?: unknown }, list: () => Promise<ListReply<{ id?: unknown }>>) =>
  thing.id ? $http.post(path, thing) : postOnce(path, thing, { find: () => sameIn(list(), thing) })

const textOf = (value: unknown) => String(typeof value === 'boolean' ? Number(value) : (value ?? ''))

/** The rows that say the same, in all fields that they have of those that are given. */
export async function sameIn<Row extends object>(list: Promise<ListReply<Row>>, sent: object): Promise<Row[]> {
  return readList(await list).rows.filter((row) => {
    const shared = Object.entries(sent).filter(([field, value]) => value !== undefined && field in row)
    return shared.length > 0 && shared.every(([field, value]) => textOf(row[field as keyof Row]) === textOf(value))
  })
}

/** Whether it stands in the list no more; false also where only a part of the list has come. */
export async function isGone(list: Promise<ListReply<{ id?: unknown }>>, id: unknown): Promise<boolean> {
  const { rows, total = rows.length } = readList(await list)
  return rows.length >= total && !rows.some((row) => String(row.id) === String(id))
}

/** Deletes it at its own address. `list` is the whole list in which it stands: gone already is deleted. */
export const deleteOnce = (
  path: string,
  id: unknown,
  list: () => Promise<ListReply<{ id?: unknown }>>,
  options?: CallOptions,
) =>
  once(
    path,
    (untold) => $http.delete(path, {}, { ...options, ...untold }),
    () => isGone(list(), id),
  )
