import type { CallOptions } from './ajax'
import { $once } from './once'

/** What the user thinks of the app, or of the assistant's texts: the back end has one place for all of it. */
export const sendOpinion = (content: string, options?: CallOptions) =>
  $once.post('/question/submitOpinion', { content }, options)
