/**
 * Whatever the user makes on the back end. A reply can get lost after all has been saved, and the user taps again, or
 * the phone sends again by itself: there is one all the same.
 */
import { getStorage } from '@/platform/storage'
import { $http, type ApiResponse, type CallOptions } from './ajax'
import { type ListReply, readList } from './listReply'

interface CreateOptions extends CallOptions {
  /** Gives what an earlier try has made, by a call that lists such things; see `sameIn`. It is the reply's `data` then */
  find?: () => Promise<unknown>
  /** Of something that is kept on the phone until it is sent: an earlier run of the app may have tried, too */
  key?: string
}

/** The keys of the tries that nobody has answered, by what they were to make */
const unanswered = new Map<string, string>()

/** Unique for one user, in which the back end reads it. */
export const newKey = () => `${Date.now().toString(36)}${Math.random().toString(36).slice(2)}`

/**
 * Posts it. After a try without an answer it is looked for first. What isn't found goes out under the key of that try:
 * the back end then gives the reply that was lost, or ignores the key where it knows none.
 */
export async function createOnce<Fields = unknown>(
  path: string,
  thing: object,
  { find, key: own, ...options }: CreateOptions = {},
): Promise<ApiResponse<Fields>> {
  const what = JSON.stringify([getStorage('user_id'), path, thing])
  const tried = unanswered.get(what)
  if ((tried || own) && find) {
    const made = await find()
    if (made) {
      unanswered.delete(what)
      return { data: made } as ApiResponse
    }
  }
  const key = own ?? tried ?? newKey()
  unanswered.set(what, key)
  // in the body: a header of its own would need every host's leave
  const reply = await $http.post<Fields>(path, { ...thing, request_id: key }, options)
  unanswered.delete(what)
  return reply
}

/** Something that the user can change as well: then it has an `id`, and may be saved twice. */
export const saveOnce = (path: string, thing: { id?: unknown }, options?: CreateOptions) =>
  thing.id ? $http.post(path, thing, options) : createOnce(path, thing, options)

const textOf = (value: unknown) => String(typeof value === 'boolean' ? Number(value) : (value ?? ''))

/** The row that says the same, in all fields that it has of those that are given. */
export async function sameIn<Row extends object>(
  list: Promise<ListReply<Row>>,
  sent: object,
): Promise<Row | undefined> {
  return readList(await list).rows.find((row) => {
    const shared = Object.entries(sent).filter(([field, value]) => value !== undefined && field in row)
    return shared.length > 0 && shared.every(([field, value]) => textOf(row[field as keyof Row]) === textOf(value))
  })
}
