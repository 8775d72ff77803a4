/** A new post that its author has left to choose a ship: the choice leads through other pages, and back to another form. */
import { userId } from '@/common/session'
import { emptyPost, type PostValues } from './jobPost'

let draft: { author: number | ''; values: PostValues } | undefined

export function keepDraft(values: PostValues): void {
  draft = { author: userId(), values: { ...values } }
}

/** What was filled in before, once. */
export function takeDraft(): PostValues {
  const values = draft?.author === userId() ? draft.values : emptyPost
  draft = undefined
  return values
}
