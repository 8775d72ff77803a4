/** The four parts of the user's resume, each as it comes, and what the user does with the whole. */
import { computed, type Ref, reactive } from 'vue'
import { type ApiResponse, accepted, attempt } from '@/common/ajax'
import { useKnown, waitFor } from '@/common/known'
import { inTime } from '@/common/network'
import { useSubmitOnce, useToast } from '@/common/submitOnce'
import { quietly } from '@/platform/pageStack'
import { getStorage, removeStorage } from '@/platform/storage'
import * as api from './api'
import { pendingParts, type ResumeParts, resumeProgress, whyNotPublished } from './completeness'
import { partsSent } from './routes'
import type { Resume } from './types'

/** Null where there is none. The page itself says what couldn't be read. */
const usePart = <Data>(ask: () => Promise<ApiResponse<{ data?: Data | null }>>) =>
  quietly(() => useKnown(async () => accepted(await ask()).data ?? null))

/** Undefined until that is known */
const isFilled = ({ value }: { value: Ref<object | null | undefined> }) =>
  value.value === undefined ? undefined : Object.keys(value.value ?? {}).length > 0

/** The rank that the form has just saved goes to the service family, too: once, and never an empty one. */
async function copyLevelRank({ id }: Resume) {
  const rank = getStorage<string>('level_rank')
  if (!rank) return
  await api.saveLevelRank(id, rank)
  if (getStorage('level_rank') === rank) removeStorage('level_rank')
}

export function useOverview() {
  const toast = useToast()
  const resume = usePart(async () => {
    const reply = await api.getResume()
    if (reply.data) copyLevelRank(reply.data).catch((error) => console.error(error))
    return reply
  })
  const wishes = usePart(api.getWishes)
  const certificates = usePart(api.getCertificates)
  const service = usePart(api.getSeaService)
  const all = [resume, wishes, certificates, service]

  const shown = reactive({
    resume: computed(() => resume.value.value ?? undefined),
    /** The last one counts */
    wish: computed(() => wishes.value.value?.at(-1)),
    certificates: computed(() => certificates.value.value ?? []),
    service: computed(() => service.value.value ?? []),
  })
  const parts = computed<ResumeParts>(() => ({
    basic: isFilled(resume),
    wish: isFilled(wishes),
    certificates: isFilled(certificates),
    service: isFilled(service),
  }))

  function writeRemark() {
    const { headUrl, phone } = shown.resume ?? {}
    return attempt(api.saveRemark(JSON.stringify({ headUrl, phone, job: shown.wish?.job })))
  }

  /** All parts as they are now; nothing where the user was told of a failure, or has left. */
  const newest = () =>
    waitFor(
      async () => {
        await partsSent()
        // aloud: the user waits for it
        await Promise.all(all.map(({ read }) => read(undefined, false)))
        const missed = all.find(({ failure }) => failure.value)
        if (missed) throw missed.failure.value
        return parts.value
      },
      { blocks: false },
    )

  const { busy, submit: setOpen } = useSubmitOnce(async (open: boolean) => {
    // what is missing may be on its way, or have been added a moment ago
    if (open && whyNotPublished(parts.value) && !(await newest())) return false
    if ((shown.resume?.open === 1) === open) return false
    const why = open && whyNotPublished(parts.value)
    if (why) toast(why)
    if (why || !shown.resume) return false
    const change = api.publishResume(shown.resume.id, open)
    if (open) void writeRemark()
    if (!(await attempt(change))) return false
    // it is done, whatever becomes of reading it again
    if (resume.value.value) resume.value.value = { ...resume.value.value, open: open ? 1 : 0 }
    void resume.refresh()
    return false
  })

  const { busy: topping, submit: top } = useSubmitOnce(async () => {
    const wish = (await wishes.settled())?.at(-1)
    if (!wish?.id) return false
    const topped = await attempt(inTime(api.topWish(wish.id)))
    if (topped) toast('置顶成功', { icon: 'success' })
    void writeRemark()
    return false
  })

  return {
    shown,
    /** Some part could not be read */
    failed: computed(() => all.some(({ failure }) => failure.value)),
    load: () => all.forEach(({ refresh }) => void refresh()),
    pending: computed(() => pendingParts(parts.value)),
    progress: computed(() => resumeProgress(parts.value)),
    publishes: computed(() => shown.resume?.open === 1),
    busy: computed(() => busy.value || topping.value),
    setOpen,
    top,
  }
}
