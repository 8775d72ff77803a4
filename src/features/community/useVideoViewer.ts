/** One short video at a time out of a collection. What is on the screen is always what arrows and likes refer to. */
import { computed, reactive, shallowRef } from 'vue'
import { accepted, attempt } from '@/common/ajax'
import { useKnown } from '@/common/known'
import { requireSignIn } from '@/common/session'
import { refreshElsewhere } from '@/common/submitOnce'
import { usePage } from '@/platform/page'
import { getStorage } from '@/platform/storage'
import { toast, whileSlow } from '@/platform/toast'
import { settings } from '@/settings'
import * as api from './api'
import type { VideoRecord } from './types'
import { stepFrom } from './videoOrder'

const nameOf = (host: string) => host.replace(/^https?:\/\//, '')
/** The back end gives addresses on the image host; films are played from another. */
const playable = (video: VideoRecord): VideoRecord => ({
  ...video,
  linkUrl: video.linkUrl?.replace(nameOf(settings.imageHost), nameOf(settings.videoHost)),
})

export function useVideoViewer(videoType: string | undefined) {
  const page = usePage()
  const handedOver = getStorage<VideoRecord | ''>('videolist')
  const video = shallowRef<VideoRecord | undefined>(handedOver ? playable(handedOver) : undefined)
  /** Liked on this page: a record that was asked for before doesn't know of it */
  const likes = reactive(new Set<number>())
  const liked = computed(() => likes.has(video.value?.id ?? 0) || video.value?.isLike === 1)
  /** Asked for before the user goes on to it, with the start of its film */
  const following = shallowRef<VideoRecord>()

  const ids = useKnown(async () => (videoType ? (accepted(await api.videoIdList(videoType)).data ?? []) : []), {
    readOnce: true,
  })
  let current: number | string = video.value?.id ?? 0
  let remembered = 0

  async function fetchFollowing() {
    await ids.running.value
    const known = ids.value.value ?? []
    const step = stepFrom(known, current, remembered, 1)
    if (!step || !('place' in step)) return
    const { data } = await api.videoInfoById(known[step.place] ?? 0, { quiet: true })
    if (data) following.value = data
  }
  const lookAhead = () => fetchFollowing().catch((error) => console.error('next video', error))

  /** Arrows don't wait: a reply for a video that has been passed by is dropped. */
  async function show(id: number | string) {
    current = id
    const ahead = following.value
    const found = Number(ahead?.id) === Number(id) ? ahead : (await attempt(api.videoInfoById(id)))?.data
    if (current !== id) return
    if (!found) {
      current = video.value?.id ?? id
      return
    }
    video.value = playable(found)
    following.value = undefined
    void lookAhead()
  }

  async function move(by: 1 | -1) {
    const known = await ids.settled()
    const step = known && stepFrom(known, current, remembered, by)
    if (!step) return
    if ('end' in step) return toast(step.end, { duration: 1000 })
    remembered = step.place
    void whileSlow(show(known[step.place] ?? current))
  }

  async function like() {
    const shown = video.value
    if (!shown || liked.value || !requireSignIn('oneClick')) return
    likes.add(shown.id)
    const kept = await attempt(api.submitFansVideo(shown.id))
    refreshElsewhere(page)
    if (!kept) likes.delete(shown.id)
  }

  if (video.value) {
    void show(current)
    api.submitViewCount(current).catch((error) => console.error('video', error))
  }

  return { video, liked, following, move, like }
}
