/**
 * A deed that isn't to be repeated blindly: following somebody again ends it, deleting again is refused. Its reply may
 * have got lost after all was done, or the user has undone it since; so what is so gets asked before another try.
 */
import type { ApiResponse } from './ajax'
import { ofUser } from './session'

/** Those that nobody has answered */
const unanswered = ofUser(() => ({ deeds: new Set<string>() }))

/**
 * `await attempt(unlessDone(`follow ${id}`, () => isFollowed(id), () => submitFans(id)))`. Where it was done already,
 * the reply is a success, with what `isSo` gives as its `data`. `isSo` throws where it can't tell: see `accepted`.
 */
export async function unlessDone<Reply extends ApiResponse>(
  what: string,
  isSo: () => Promise<unknown>,
  deed: () => Promise<Reply>,
): Promise<Reply> {
  if (unanswered.deeds.has(what)) {
    const found = await isSo()
    unanswered.deeds.delete(what)
    if (found) return { data: found === true ? undefined : found } as Reply
  }
  try {
    return await deed()
  } catch (error) {
    unanswered.deeds.add(what)
    throw error
  }
}
