/**
 * Brings a bank onto the phone, for the first time or anew: fetch, check, unpack its pictures, then replace rows
 * and record in one step. Whatever fails before that leaves the old bank whole. One such job runs at a time;
 * every page that opens meanwhile sees its progress.
 */
import { reactive, readonly } from 'vue'
import { userId } from '@/common/session'
import { untilSessionEnd } from '@/common/token'
import { DatabaseClosedError } from '@/platform/database'
import { unpack } from '@/platform/files'
import { download } from '@/platform/http'
import { askToKeep, requireFiles } from '@/platform/keeping'
import { saved } from '@/platform/storage'
import { toast } from '@/platform/toast'
import { settings } from '@/settings'
import { $store, bankGroup, type QuestionBankData } from '@/store'
import { type BankName, getBank, getSummary } from './api'
import { findBank, isSelected, saveBank, selectBank } from './bankList'
import { PICTURES, sweepPictures } from './pictures'
import { getSyncedDataFromBackend, storeRestored } from './practiceRecords'
import { keepQuestionIds } from './questionIds'
import { subjectOf } from './titles'
import type { BankRecord, BankReply } from './types'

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

/** What is no question is left out. A bank without any would take the place of what the user has. */
function checked({ data }: BankReply, group: string[], own: string): QuestionBankData {
  const { extra_data, results } = data ?? {}
  const questions = group.map((id) => {
    const list = results?.[id]
    return [id, Array.isArray(list) ? list.filter((question) => question?.id) : undefined] as const
  })
  // the other half of a two-part bank may have none of its own
  const isMissing = ([id, list]: (typeof questions)[0]) => !list || (!list.length && (id === own || findBank(id)))
  if (!extra_data || questions.some(isMissing)) throw new Error('题库数据不完整')
  return { extra_data, results: Object.fromEntries(questions) as QuestionBankData['results'] }
}

async function fetchBank(name: BankName, group: string[], signal: AbortSignal): Promise<QuestionBankData> {
  const stop = creep()
  try {
    const reply = await unlessStopped(signal, getBank(group, name))
    if (reply.code !== 0) throw new Error(reply.msg || reply.message || '获取题库数据失败')
    return checked(reply, group, name.contentsId)
  } catch (error) {
    throw new Error(`接口加载失败：${error instanceof Error ? error.message : ''}`, { cause: error })
  } finally {
    stop()
  }
}

/** Brings the pictures of all packages. One that fails costs its new pictures, not the bank, and not the old ones. */
async function fetchPictures(
  packages: string[],
  known: BankRecord['imageMap'],
  signal: AbortSignal,
): Promise<{ imageMap: BankRecord['imageMap']; complete: boolean }> {
  const imageMap: BankRecord['imageMap'] = {}
  let complete = true
  const share = (100 - FETCHED) / packages.length
  for (const [index, file] of packages.entries()) {
    const start = FETCHED + index * share
    try {
      const url = `${settings.imageHost}static/test-image/${encodeURIComponent(file)}`
      const archive = await download(url, { signal, onProgress: (part) => show(start + part * share * DOWNLOADED) })
      show(start + share * DOWNLOADED)
      const paths = await unpack(archive, `${PICTURES}/${Date.now()}-${index}`)
      for (const path of paths) imageMap[path.split('/').at(-1) ?? ''] = path
      show(start + share * UNPACKED)
    } catch (error) {
      signal.throwIfAborted()
      complete = false
      console.error('package', file, error)
      toast(`压缩包${file}处理失败`, { duration: 2000 })
    }
  }
  return { imageMap: complete ? imageMap : { ...known, ...imageMap }, complete }
}

const localTime = () => {
  const now = new Date()
  const time = [now.getHours(), now.getMinutes(), now.getSeconds()].map((part) => String(part).padStart(2, '0'))
  return `${now.getFullYear()}/${now.getMonth() + 1}/${now.getDate()} ${time.join(':')}`
}

function recordOf(
  order: InstallOrder,
  characters: number,
  arrived: Pick<BankRecord, 'qnum' | 'imageMap' | 'incomplete' | 'downloadedAt'>,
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
    size: `${(characters / 1024 / 1024).toFixed(2)} MB`,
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

  // a version that comes out from now on is newer than this one
  const downloadedAt = Date.now()
  const bank = await fetchBank(name, group, signal)
  const packages: string[] = bank.extra_data.downloads
  if (!Array.isArray(packages) || !packages.length) throw new Error('无下载资源')
  const summary = await unlessStopped(signal, getSummary(name, true)).catch(() => undefined)
  signal.throwIfAborted()
  // a guest has saved nothing that could come back
  const restores = (!known || known.incomplete) && userId() !== ''
  // a guest may have signed in since the job began
  endWithSession()
  const restored = restores ? await unlessStopped(signal, getSyncedDataFromBackend(name)) : {}
  show(FETCHED)
  // what a wipe or a killed update has left may take the room that is needed now
  await sweepPictures()
  const { imageMap, complete } = await fetchPictures(packages, known?.imageMap ?? {}, signal)

  signal.throwIfAborted()
  const characters = await $store.writeBankRows(group, bank).catch((cause) => {
    // the database's own words are none for the user
    throw new Error(cause instanceof DatabaseClosedError ? '题库数据库无法打开，请重启应用后重试' : '', { cause })
  })
  // after a wipe nothing may be left for the next user; the wipe's own deletes came behind these rows
  signal.throwIfAborted()
  const record = recordOf(order, characters, {
    // what is practised is the own part of two
    qnum: summary?.data?.contents?.qnum ?? bank.results[order.contentsId]?.length ?? 0,
    imageMap,
    downloadedAt,
    incomplete: complete && restored ? undefined : true,
  })
  saveBank(record)
  askToKeep()
  keepQuestionIds(bank)
  if (restores && restored) storeRestored(order.contentsId, restored)
  if (isSelected(order.contentsId)) {
    await selectBank(record).catch((error) => {
      signal.throwIfAborted()
      console.error(error)
      toast('数据刷新失败，请手动重新选择', { duration: 2000 })
    })
  }
  // the phone is too full for the bank's record, or for the records that came with it
  if (!(await saved())) throw new Error()
}

/** Starts the job, unless one is running. `fallback` is the user's sentence for a failure without words of its own. */
export async function installBank(order: InstallOrder, fallback: string): Promise<void> {
  if (running) return
  running = new AbortController()
  const { signal } = running
  endWithSession()
  Object.assign(job, { order, downloadFlag: 'down', donePercent: 0 })
  try {
    await requireFiles()
    signal.throwIfAborted()
    await run(order, signal).finally(sweepPictures)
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

/** Gives the running job up. */
export const stopInstalling = (): void => running?.abort()

/** It would bring its user's records to the next one. */
const endWithSession = () => untilSessionEnd().addEventListener('abort', stopInstalling)

/** A finished job has been seen. */
export function resetInstallJob(): void {
  if (!running) Object.assign(job, { order: undefined, downloadFlag: 'star', donePercent: 0 })
}
