/**
 * A deed that isn't to be repeated blindly: following somebody again ends it, deleting again is refused. Its reply may
 * have got lost after all was done, or the user has undone it since; so what is so gets asked before another try.
 */
import { $http, type ApiResponse, accepted, type CallOptions, done } from './ajax'
import { type ListReply, readList } from './listReply'
import { ofUser } from './session'

/** Those that nobody has answered, and how the switches stand by their last answer: undefined where none came */
const known = ofUser(() => ({ unanswered: new Set<string>(), switches: new Map<string, boolean | undefined>() }))

/**
 * `await attempt(unlessDone(`follow ${id}`, () => isFollowed(id), () => submitFans(id)))`. Where it was done already,
 * the reply is a success, with what `isSo` gives as its `data`. `isSo` throws where it can't tell: see `accepted`.
 */
export async function unlessDone<Reply extends ApiResponse>(
  what: string,
  isSo: () => Promise<unknown>,
  deed: () => Promise<Reply>,
): Promise<Reply> {
  if (known.unanswered.has(what)) {
    const found = await isSo()
    known.unanswered.delete(what)
    if (found) return { data: found === true ? undefined : found } as Reply
  }
  try {
    return await deed()
  } catch (error) {
    known.unanswered.add(what)
    throw error
  }
}

/**
 * What each call turns over on the back end, as likes do. `on` is what the user wants: the opposite of what the screen
 * shows. Where that can't be how it stands, as no answer came or the page is older than the last one, `isOn` is asked.
 * Where the answer itself is `needed`, as a like's id stands nowhere else, a lost one is made up for: off, and on again.
 */
export async function switchTo<Reply extends ApiResponse>(
  what: string,
  on: boolean,
  isOn: () => Promise<boolean>,
  flip: () => Promise<Reply>,
  needed = false,
): Promise<Reply> {
  const { switches } = known
  const last = switches.get(what)
  if (switches.has(what) && last !== !on && (await isOn()) === on) {
    if (!needed || last === on) {
      switches.set(what, on)
      return {} as Reply
    }
    const off: ApiResponse = await flip()
    accepted(off)
  }
  switches.set(what, undefined)
  const reply: ApiResponse = await flip()
  if (done(reply)) switches.set(what, on)
  return reply
}

/**
 * For a deed after which the page is read again, whatever came of it. Where no answer came but it is as the user wants
 * it, that is a success: told to try again, they would undo it.
 */
export async function lookAfter(
  deed: Promise<ApiResponse>,
  look: () => Promise<unknown>,
  isSo: () => boolean,
): Promise<void> {
  const failure = await deed.then(accepted).then(
    () => undefined,
    (error: unknown) => error,
  )
  await look()
  if (failure && !isSo()) throw failure
}

/** Whether it stands in the list no more; false also where only a part of the list has come. */
export async function isGone(list: Promise<ListReply<{ id?: unknown }>>, id: unknown): Promise<boolean> {
  const { rows, total = rows.length } = readList(await list)
  return rows.length >= total && !rows.some((row) => String(row.id) === String(id))
}

/** Deletes it at its own address. `list` is the whole list in which it stands. */
export const deleteOnce = (
  path: string,
  id: unknown,
  list: () => Promise<ListReply<{ id?: unknown }>>,
  options?: CallOptions,
) =>
  unlessDone(
    path,
    () => isGone(list(), id),
    () => $http.delete(path, {}, options),
  )
