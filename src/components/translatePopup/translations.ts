/** What an English text means: by the back end's translation service, or by the word pack on the phone. */
import { $http, done } from '@/common/ajax'
import { askOrRecall } from '@/common/network'
import { $store } from '@/store'

export interface Translation {
  src: string
  dst: string
  /** Address of the text read aloud */
  src_tts?: string
  /** For single words */
  dict?: { word_result?: { simple_means?: { symbols?: Pronunciation[] } } }
}

interface Pronunciation {
  /** American phonetic */
  ph_am?: string
  parts?: Meaning[]
}

interface Meaning {
  /** Part of speech, such as "n." */
  part?: string
  means?: string[]
}

interface Found {
  trans_result?: Translation[]
}

async function findInPack(text: string): Promise<Translation[] | undefined> {
  const found = await $store.readWord(text)
  return found ? (JSON.parse(found) as Found).trans_result : undefined
}

async function askService(text: string): Promise<Translation[]> {
  const address = '/services/api/baidu_trans_api/'
  const reply = await $http.post<{ data?: Found }>(address, { query: text }, { quiet: true })
  const found = reply.data?.trans_result
  if (!done(reply) || !found?.length) throw new Error(`no translation: ${reply.msg}`)
  return found
}

/**
 * None where there is no network and the word pack doesn't know the text, which it may hold under another `key`. Fails,
 * without a toast of its own, where the service has no translation either. `asking` is told when that is asked.
 */
export async function findTranslation(text: string, key = text, asking = () => {}): Promise<Translation[]> {
  const ask = () => {
    asking()
    return askService(text)
  }
  return (await askOrRecall(ask, () => findInPack(key))) ?? []
}

/** The meanings of a word; for one that no dictionary has, its plain translation. */
export function meaningsOf({ src, dst, dict }: Translation): Meaning[] {
  const parts = dict?.word_result?.simple_means?.symbols?.[0]?.parts
  if (parts?.length) return parts
  return dst && dst !== src ? [{ means: [dst] }] : []
}
