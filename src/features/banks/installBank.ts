/**
 * Brings a bank onto the phone, for the first time or anew: fetch, check, unpack its pictures, then replace rows
 * and record in one step. Whatever fails before that leaves the old bank whole. One such job runs at a time;
 * every page that opens meanwhile sees its progress.
 */
import { reactive, readonly } from 'vue'
import { userId } from '@/common/session'
import { unpack } from '@/platform/files'
import { download } from '@/platform/http'
import { toast } from '@/platform/toast'
import { settings } from '@/settings'
import { $store, bankGroup, type QuestionBankData } from '@/store'
import { type BankName, getBank, getSummary } from './api'
import { findBank, isSelected, saveBank, selectBank } from './bankList'
import { getSyncedDataFromBackend, storeRestored } from './practiceRecords'
import { subjectOf } from './titles'
import type { BankRecord } from './types'

export interface InstallOrder {
  contentsId: string
  rank: string
  /** The bank's whole name */
  name: string
  relations: string[]
}

const job = reactive({
  /** What the job is, or was last, about */
  order: undefined as InstallOrder | undefined,
  downloadFlag: 'star' as 'star' | 'down' | 'complete',
  donePercent: 0,
})
export const installJob = readonly(job)

/** Shares of the bar: fetching, and of each package its download and its unpacking. */
const FETCHED = 30
const DOWNLOADED = 0.3
const UNPACKED = 0.9
const FETCHING_TAKES = 2000

let running: AbortController | undefined

function show(percent: number): void {
  job.donePercent = Math.round(Math.max(job.donePercent, Math.min(100, percent)))
}

/** The bar moves on while the bank is on its way, which tells no progress of its own. */
function creep(): () => void {
  const start = Date.now()
  const timer = setInterval(() => show(Math.min(1, (Date.now() - start) / FETCHING_TAKES) * FETCHED), 50)
  return () => clearInterval(timer)
}

/** Doesn't wait for a reply that nobody wants any more: the next job could not begin until it came. */
function unlessStopped<T>(signal: AbortSignal, work: Promise<T>): Promise<T> {
  return Promise.race([work, new Promise<never>((_, reject) => signal.addEventListener('abort', reject))])
}

async function fetchBank(name: BankName, group: string[], signal: AbortSignal): Promise<QuestionBankData> {
  const stop = creep()
  try {
    const { code, data, message } = await unlessStopped(signal, getBank(group, name))
    if (code !== 0) throw new Error(message || '获取题库数据失败')
    if (!data?.extra_data || group.some((id) => !Array.isArray(data.results?.[id]))) throw new Error('题库数据不完整')
    return data
  } catch (error) {
    throw new Error(`接口加载失败：${error instanceof Error ? error.message : ''}`, { cause: error })
  } finally {
    stop()
  }
}

/** Adds the pictures of all packages. One that fails costs its pictures, not the bank; false tells of it. */
async function fetchPictures(
  packages: string[],
  imageMap: BankRecord['imageMap'],
  signal: AbortSignal,
): Promise<boolean> {
  let complete = true
  const share = (100 - FETCHED) / packages.length
  for (const [index, file] of packages.entries()) {
    const start = FETCHED + index * share
    try {
      const url = `${settings.imageHost}static/test-image/${encodeURIComponent(file)}`
      const archive = await download(url, { signal, onProgress: (part) => show(start + part * share * DOWNLOADED) })
      show(start + share * DOWNLOADED)
      const paths = await unpack(archive, '_doc/question_images')
      for (const path of paths) imageMap[path.split('/').at(-1) ?? ''] = path
      show(start + share * UNPACKED)
    } catch (error) {
      signal.throwIfAborted()
      complete = false
      console.error('package', file, error)
      toast(`压缩包${file}处理失败`, { duration: 2000 })
    }
  }
  return complete
}

const localTime = () => {
  const now = new Date()
  const time = [now.getHours(), now.getMinutes(), now.getSeconds()].map((part) => String(part).padStart(2, '0'))
  return `${now.getFullYear()}/${now.getMonth() + 1}/${now.getDate()} ${time.join(':')}`
}

function recordOf(
  order: InstallOrder,
  bank: QuestionBankData,
  arrived: Pick<BankRecord, 'qnum' | 'imageMap' | 'incomplete'>,
): BankRecord {
  const known = findBank(order.contentsId)
  return {
    // an update leaves the user's progress as it is
    progress: known?.progress,
    answerNum: known?.answerNum,
    simplifyAnswerNum: known?.simplifyAnswerNum,
    id: known?.id ?? Date.now(),
    title: `${order.rank}-${order.name}`,
    contentsId: order.contentsId,
    relations: order.relations,
    content: order.contentsId,
    size: `${(JSON.stringify(bank).length / 1024 / 1024).toFixed(2)} MB`,
    downloadTime: localTime(),
    count: arrived.qnum,
    hasImages: Object.keys(arrived.imageMap).length > 0,
    platform: 'app',
    ...arrived,
  }
}

async function run(order: InstallOrder, signal: AbortSignal): Promise<void> {
  const known = findBank(order.contentsId)
  const group = bankGroup(order)
  const name: BankName = { contentsId: order.contentsId, rank: order.rank, subject: subjectOf(order.name) }

  const bank = await fetchBank(name, group, signal)
  const packages: string[] = bank.extra_data.downloads ?? []
  if (!packages.length) throw new Error('无下载资源')
  const summary = await unlessStopped(signal, getSummary(name, true)).catch(() => undefined)
  signal.throwIfAborted()
  // a guest has saved nothing that could come back
  const restores = (!known || known.incomplete) && userId() !== ''
  const restored = restores ? await unlessStopped(signal, getSyncedDataFromBackend(name)) : {}
  show(FETCHED)
  const imageMap = { ...known?.imageMap }
  const pictured = await fetchPictures(packages, imageMap, signal)

  signal.throwIfAborted()
  await $store.writeBankRows(group, bank).catch((cause) => {
    // the database's own words are none for the user
    throw new Error('', { cause })
  })
  // after a wipe nothing may be left for the next user; the wipe's own deletes came behind these rows
  signal.throwIfAborted()
  const record = recordOf(order, bank, {
    // what is practised is the own part of two
    qnum: summary?.data?.contents?.qnum ?? bank.results[order.contentsId]?.length ?? 0,
    imageMap,
    incomplete: pictured && restored ? undefined : true,
  })
  saveBank(record)
  if (restored) storeRestored(order.contentsId, restored)
  if (isSelected(order.contentsId)) {
    await selectBank(record).catch((error) => {
      signal.throwIfAborted()
      console.error(error)
      toast('数据刷新失败，请手动重新选择', { duration: 2000 })
    })
  }
}

/** Starts the job, unless one is running. `fallback` is the user's sentence for a failure without words of its own. */
export async function installBank(order: InstallOrder, fallback: string): Promise<void> {
  if (running) return
  running = new AbortController()
  const { signal } = running
  Object.assign(job, { order, downloadFlag: 'down', donePercent: 0 })
  try {
    await run(order, signal)
    Object.assign(job, { downloadFlag: 'complete', donePercent: 100 })
  } catch (error) {
    Object.assign(job, { downloadFlag: 'star', donePercent: 0 })
    if (signal.aborted) return
    console.error('bank not installed', error)
    toast((error instanceof Error && error.message) || fallback, { duration: 3000 })
  } finally {
    running = undefined
  }
}

/** Gives the running job up: its user is leaving. */
export const stopInstalling = (): void => running?.abort()

/** A finished job has been seen. */
export function resetInstallJob(): void {
  if (!running) Object.assign(job, { order: undefined, downloadFlag: 'star', donePercent: 0 })
}
