/** The four parts of the user's resume, each as it comes, and what the user does with the whole. */
import { computed, reactive, ref } from 'vue'
import { attempt, done, tellFailure } from '@/common/ajax'
import { waitFor } from '@/common/known'
import { inTime } from '@/common/network'
import { useReadLater } from '@/common/readLater'
import { useSubmitOnce, useToast } from '@/common/submitOnce'
import { lookAfter } from '@/common/unlessDone'
import { onVisit } from '@/platform/page'
import { reread } from '@/platform/pageStack'
import { getStorage, removeStorage } from '@/platform/storage'
import * as api from './api'
import { pendingParts, type ResumeParts, resumeProgress, whyNotPublished } from './completeness'
import type { Certremind, JobWanted, Qualification, Resume } from './types'

export function useOverview() {
  const toast = useToast()
  const parts = reactive<ResumeParts>({})
  const shown = reactive({
    resume: undefined as Resume | undefined,
    /** The last one counts */
    wish: undefined as JobWanted | undefined,
    certificates: [] as Certremind[],
    service: [] as Qualification[],
  })
  /** Some part could not be read */
  const failed = ref(false)

  /** The rank that the form has just saved goes to the service family, too: once, and never an empty one. */
  async function copyLevelRank({ id }: Resume) {
    const rank = getStorage<string>('level_rank')
    if (!rank) return
    await api.saveLevelRank(id, rank)
    if (getStorage('level_rank') === rank) removeStorage('level_rank')
  }

  async function readResume() {
    const { code, data } = await api.getResume()
    if (code !== 200) return false
    shown.resume = data ? { ...data, open: Number(data.open) === 1 ? 1 : 0 } : undefined
    parts.basic = Boolean(data)
    if (data) copyLevelRank(data).catch((error) => console.error(error))
    return true
  }
  async function readWishes() {
    const { code, data } = await api.getWishes()
    if (code !== 200) return false
    shown.wish = data?.at(-1)
    parts.wish = Boolean(shown.wish)
    return true
  }
  async function readCertificates() {
    const { code, data } = await api.getCertificates()
    if (code !== 200) return false
    shown.certificates = data ?? []
    parts.certificates = shown.certificates.length > 0
    return true
  }
  async function readService() {
    const { code, data } = await api.getSeaService()
    if (code !== 200) return false
    shown.service = data ?? []
    parts.service = shown.service.length > 0
    return true
  }

  async function readAll() {
    const reads = [readResume, readWishes, readCertificates, readService]
    later.stop()
    const read = await Promise.all(reads.map((one) => one().catch(tellFailure)))
    failed.value = read.includes(false)
    if (failed.value) later.soon()
    else later.reset()
  }
  const later = useReadLater(load)
  let loading: Promise<void> | undefined
  /** What was there stays until its successor has come. */
  function load() {
    loading = readAll().finally(() => {
      loading = undefined
    })
    return loading
  }
  // the page itself says what couldn't be read
  onVisit(() => reread(load))

  const progress = computed(() => resumeProgress(parts))
  /** For a tap that depends on all parts: false where the user has been told that they can't be had, or has left. */
  async function settled(): Promise<boolean> {
    const isKnown = () => progress.value !== undefined
    if (isKnown()) return true
    const known = await waitFor(async () => {
      await (loading ?? load())
      return isKnown()
    })
    return known === true
  }

  function writeRemark() {
    const { headUrl, phone } = shown.resume ?? {}
    return attempt(api.saveRemark(JSON.stringify({ headUrl, phone, job: shown.wish?.job })))
  }

  const { busy, submit: setOpen } = useSubmitOnce(async (open: boolean) => {
    // a resume that isn't there yet would be called incomplete
    if (!(await settled()) || (shown.resume?.open === 1) === open) return false
    const why = open && whyNotPublished(parts)
    if (why) toast(why)
    if (why || !shown.resume) return false
    const { id } = shown.resume
    const publish = async () => {
      const reply = await api.publishResume(id, open)
      if (done(reply) && shown.resume) {
        // it is done, whatever becomes of reading it again
        shown.resume.open = open ? 1 : 0
        reread(readResume).catch((error) => console.error(error))
      }
      return reply
    }
    const change = lookAfter(publish(), readResume, () => (shown.resume?.open === 1) === open)
    await inTime(Promise.all([change, open && writeRemark()]))
    return false
  })

  const { busy: topping, submit: top } = useSubmitOnce(async () => {
    if (!shown.wish?.id) return false
    const topped = await attempt(inTime(api.topWish(shown.wish.id)))
    if (topped) toast('置顶成功', { icon: 'success' })
    void writeRemark()
    return false
  })

  return {
    shown,
    failed,
    load,
    pending: computed(() => pendingParts(parts)),
    progress,
    publishes: computed(() => shown.resume?.open === 1),
    busy: computed(() => busy.value || topping.value),
    setOpen,
    top,
  }
}
