/** A new post that its author has left to choose a ship: the choice leads through other pages, and back to another form. */
import { ofUser } from '@/common/session'
import { emptyPost, type PostValues } from './jobPost'

const draft = ofUser(() => ({ values: undefined as PostValues | undefined }))

export function keepDraft(values: PostValues): void {
  draft.values = { ...values }
}

/** What was filled in before, once. */
export function takeDraft(): PostValues {
  const { values = emptyPost } = draft
  draft.values = undefined
  return values
}
