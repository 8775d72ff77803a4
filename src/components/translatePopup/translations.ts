/** What an English text means: from the word pack without a network, from the back end's translation service with one. */
import { $http, done } from '@/common/ajax'
import { $store } from '@/store'

export interface Translation {
  src: string
  dst: string
  /** Address of the text read aloud */
  src_tts?: string
  /** For single words */
  dict?: { word_result?: { simple_means?: { symbols?: Pronunciation[] } } }
}

export interface Pronunciation {
  /** American phonetic */
  ph_am?: string
  parts?: Meaning[]
}

export interface Meaning {
  /** Part of speech, such as "n." */
  part?: string
  means?: string[]
}

interface Found {
  trans_result?: Translation[]
}

/** None where the word pack doesn't know the text. */
export async function findOffline(text: string): Promise<Translation[]> {
  const found = await $store.readWord(text)
  return found ? ((JSON.parse(found) as Found).trans_result ?? []) : []
}

/** Fails, without a toast of its own, where the service has no translation. */
export async function findOnline(text: string): Promise<Translation[]> {
  const address = '/services/api/baidu_trans_api/'
  const reply = await $http.post<{ data?: Found }>(address, { query: text }, { noToast: true })
  const found = reply.data?.trans_result
  if (!done(reply) || !found?.length) throw new Error(`no translation: ${reply.msg}`)
  return found
}

/** The meanings of a word; for one that no dictionary has, its plain translation. */
export function meaningsOf({ src, dst, dict }: Translation): Meaning[] {
  const parts = dict?.word_result?.simple_means?.symbols?.[0]?.parts
  if (parts?.length) return parts
  return dst && dst !== src ? [{ means: [dst] }] : []
}
