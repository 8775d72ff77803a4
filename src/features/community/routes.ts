/** The ways to what users and companies show of themselves. */
import { openPage } from '@/platform/pageStack'

export const routes = {
  own: '/pages/discover/timeline-community/timeline-community',
  video: '/pages/home/video-detail/video-detail',
} as const

/** The user's own page, by the place of its tab. */
export const openOwnTimeline = (tab?: number) => openPage(routes.own, { tabIndex: tab })

/** Videos of visits to companies; the others are numbered on from here */
export const VISITS = 1
/** Begins with the video in storage `videolist`. */
export const openVideo = ({ kind, id }: { kind: number; id?: number }) =>
  openPage(routes.video, { videoType: kind, id })
