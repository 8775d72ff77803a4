/**
 * The English word pack: words and whole questions with their translations, for looking them up without a network.
 * One download runs at a time; a page that opens meanwhile sees its progress.
 */
import { reactive, readonly } from 'vue'
import { accepted } from '@/common/ajax'
import { requireFiles } from '@/platform/keeping'
import { getStorage, removeStorage, saved, setStorage } from '@/platform/storage'
import { toast } from '@/platform/toast'
import { $store } from '@/store'
import { getEnglishLibrary, type WordEntry } from './api'

const INSTALLED = 'resourceUpdate'
const LAST_UPDATE_KEY = 'lastResourceUpdateTime'
const ONE_WEEK = 604_800_000

const pack = reactive({
  downloadFlag: 'star' as 'star' | 'down' | 'complete' | 'del',
  percent: 0,
  installed: false,
  /** Installed, and a week old */
  due: false,
})
export const wordPack = readonly(pack)

/** Up to here the bar moves by the clock: a list on its way tells no progress. */
const FETCHED = 70
/** Up to here it moves with the words that are stored, then by the clock to its end */
const STORED = 79
const KEPT = 99

let running: AbortController | undefined

export function checkResourceUpdateStatus(): void {
  pack.installed = getStorage(INSTALLED) === true
  pack.due = pack.installed && Date.now() - Number(getStorage(LAST_UPDATE_KEY)) >= ONE_WEEK
}

function remember(installed: boolean): void {
  setStorage(LAST_UPDATE_KEY, Date.now())
  setStorage(INSTALLED, installed)
}

const pause = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds))

function notStored(cause: unknown): never {
  throw new Error('下载失败，请检查手机存储空间', { cause })
}

async function getDone(): Promise<WordEntry[]> {
  try {
    const { data } = accepted(await getEnglishLibrary())
    if (!Array.isArray(data)) throw new Error('接口返回为空')
    if (!data.length) throw new Error('无下载数据')
    return data
  } catch (error) {
    throw new Error(`接口加载/生成SQL失败：${error instanceof Error ? error.message : ''}`, { cause: error })
  }
}

/** Downloads the pack, or its newer version; the old one stays until the new one is there. */
export async function downloadOk(): Promise<void> {
  if (running) return
  running = new AbortController()
  const { signal } = running
  Object.assign(pack, { downloadFlag: 'down', percent: 0 })
  const creeping = setInterval(() => {
    if (pack.percent < FETCHED) pack.percent += 1
  }, 200)
  try {
    await requireFiles()
    const words = await getDone()
    signal.throwIfAborted()
    clearInterval(creeping)
    pack.percent = FETCHED
    const onWritten = (share: number) => {
      pack.percent = FETCHED + Math.floor((STORED - FETCHED) * share)
    }
    await $store.writeWords(words, onWritten).catch(notStored)
    for (pack.percent = KEPT; pack.percent < 100; pack.percent += 0.5) await pause(30)
    // a wipe has emptied the table again behind these words
    signal.throwIfAborted()
    remember(true)
    if (!(await saved())) notStored('not kept')
    Object.assign(pack, { downloadFlag: 'complete', percent: 100 })
    checkResourceUpdateStatus()
  } catch (error) {
    console.error('word pack', error)
    Object.assign(pack, { downloadFlag: 'star', percent: 0 })
    if (!signal.aborted) toast((error as Error).message)
  } finally {
    clearInterval(creeping)
    running = undefined
  }
}

export async function deleteWordPack(): Promise<void> {
  await $store.writeWords([])
  remember(false)
}

/** "删除" asks before it deletes. */
export function biandel(): void {
  pack.downloadFlag = 'del'
}

/** The popup begins anew, unless a download runs. */
export function resetWordPack(): void {
  if (!running) Object.assign(pack, { downloadFlag: 'star', percent: 0 })
  checkResourceUpdateStatus()
}

/** The wipe of all banks empties the pack's table too. */
export function forgetWordPack(): void {
  running?.abort()
  removeStorage(INSTALLED)
  removeStorage(LAST_UPDATE_KEY)
}
