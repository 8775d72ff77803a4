/** English listening and conversation. */
import { type Routes, signedIn } from './server.ts'

export const english = (): Routes => ({
  'POST /services/api/get_english_collection_info/': signedIn(() => ({ code: 0, data: { count: 0 } })),
})
