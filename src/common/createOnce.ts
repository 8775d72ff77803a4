/**
 * Whatever the user makes on the back end. A reply can get lost after all has been saved, and the user taps again, or
 * the phone sends again by itself: there is one all the same.
 */
import { openPages, type Page, topPage } from '@/platform/pageStack'
import { $http, type ApiResponse, type CallOptions, done } from './ajax'
import { type ListReply, type ListRows, readList } from './listReply'
import { ofUser } from './session'

type CreateOptions = CallOptions & {
  /** Of something that is kept on the phone until it is sent: an earlier run of the app may have tried, too */
  key?: string
} & (Finds | { find?: undefined; newest?: undefined })

interface Finds {
  /**
   * Gives what an earlier try has made, by a call that lists such things; see `sameIn`. It is the reply's `data` then.
   * `newest` is that of the first try
   */
  find?: (newest: number) => Promise<unknown>
  /**
   * The highest id of those that are there already: what the user has made before is none of this wish. 0 where there can
   * be only one
   */
  newest: number
}

/** What a form was to make when nobody answered. Said otherwise, or in a form opened anew, it is another wish. */
interface Wish {
  key: string
  newest: number
  /** The form is one of them, whatever lay over it by then */
  pages: Page[]
}

/** By what they said, and where */
const unanswered = ofUser(() => ({ wishes: new Map<string, Wish>() }))

/** Unique for one user, in which the back end reads it. */
export const newKey = () => `${Date.now().toString(36)}${Math.random().toString(36).slice(2)}`

/**
 * Posts it. After a try without an answer it is looked for first. What isn't found goes out under the key of that try:
 * the back end then gives the reply that was lost, or ignores the key where it knows none.
 */
export async function createOnce<Fields = unknown>(
  path: string,
  thing: object,
  { find, newest = 0, key: own, ...options }: CreateOptions = {},
): Promise<ApiResponse<Fields>> {
  const said = `${path} ${JSON.stringify(thing)}`
  const page = topPage()
  // that user's, whoever is there when it fails
  const { wishes } = unanswered
  // one with a key of its own may fail at any time, and must not take the place of what a form has tried
  const earlier = own ? undefined : wishes.get(said)
  const tried = earlier && (!page || earlier.pages.includes(page)) ? earlier : undefined
  const wish = tried ?? { key: newKey(), newest, pages: openPages() }
  // two quick taps are two wishes: only what has failed is tried again
  if (tried) wishes.delete(said)
  try {
    const canTell = (tried || own) && wish.newest < Number.POSITIVE_INFINITY
    const made = canTell && (await find?.(wish.newest))
    if (made) return { data: made } as ApiResponse
    // in the body: a header of its own would need every host's leave
    const reply = await $http.post<Fields>(path, { ...thing, request_id: own ?? wish.key }, options)
    // a refusal, as of taps in quick succession, doesn't tell what became of the try before
    if (tried && !done(reply)) wishes.set(said, wish)
    return reply
  } catch (error) {
    if (!own) wishes.set(said, wish)
    throw error
  }
}

/** Something that the user can change as well: then it has an `id`, and may be saved twice. */
export const saveOnce = (path: string, thing: { id?: unknown }, options?: CreateOptions) =>
  thing.id ? $http.post(path, thing, options) : createOnce(path, thing, options)

const textOf = (value: unknown) => String(typeof value === 'boolean' ? Number(value) : (value ?? ''))

/** The highest id among them, for `newest`. */
export const newestOf = (rows: readonly { id?: unknown }[]): number =>
  Math.max(0, ...rows.map(({ id }) => Number(id) || 0))

/** The same of a list on the page, whose `total` is known as soon as it is there. Unknown, nothing there counts as new. */
export const newestShown = ({ rows, total }: ListRows<{ id?: unknown }>): number =>
  total === undefined ? Number.POSITIVE_INFINITY : newestOf(rows)

/** The same of a list that is asked for, quietly, as a form opens. */
export function newestIn(list: Promise<ListReply<{ id?: unknown }>>): () => number {
  let newest = Number.POSITIVE_INFINITY
  list
    .then((reply) => {
      newest = newestOf(readList(reply).rows)
    })
    .catch((error) => console.error('newest', error))
  return () => newest
}

/**
 * The call for a list, which remembers the highest id that it has given. What a form makes that opens from this list is
 * newer: `saveOnce(path, ship, getShips.finds(ship))`.
 */
export function listed<Given extends unknown[], Reply extends ListReply<{ id?: unknown }>>(
  ask: (...given: Given) => Promise<Reply>,
) {
  const known = ofUser(() => ({ newest: undefined as number | undefined }))
  const list = (...given: Given) => {
    const reply = ask(...given)
    reply
      .then((rows) => {
        known.newest = Math.max(known.newest ?? 0, newestOf(readList(rows).rows))
      })
      // whoever has asked tells of it
      .catch(() => {})
    return reply
  }
  const finds = (sent: object, ...given: Given) => ({
    newest: known.newest ?? Number.POSITIVE_INFINITY,
    find: (than: number) => sameIn(list(...given), sent, than),
  })
  return Object.assign(list, { finds })
}

/** The row that says the same, in all fields that it has of those that are given, and is newer than the given id. */
export async function sameIn<Row extends object>(
  list: Promise<ListReply<Row>>,
  sent: object,
  newest = 0,
): Promise<Row | undefined> {
  return readList(await list).rows.find((row) => {
    if (newest && newestOf([row]) <= newest) return false
    const shared = Object.entries(sent).filter(([field, value]) => value !== undefined && field in row)
    return shared.length > 0 && shared.every(([field, value]) => textOf(row[field as keyof Row]) === textOf(value))
  })
}
