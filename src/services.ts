/** The app-wide services, under the names by which every page and component knows them. */
import { type App, defineAsyncComponent } from 'vue'
import { $http } from '@/common/ajax'
import { knoMultipleClicks, noMultipleClicks } from '@/common/clickGuards'
import { formatDate, formatDateFilter } from '@/common/dates'
import { clamp, clip, question_type, timeLineStr } from '@/common/filters'
import { base } from '@/common/fontSize'
import { $solveImage } from '@/common/pictures'
import type AudioPlayer from '@/components/audioPlayer/audioPlayer.vue'
import type TabBar from '@/components/tab-bar/TabBar.vue'
import { settings } from '@/settings'
import { $store } from '@/store'

export const $util = { formatDate }
export const $noMultipleClicks = noMultipleClicks
export const $knoMultipleClicks = knoMultipleClicks
export const $imageURL = settings.imageHost
export const $filesURL = settings.fileHost
export const serverUrl = settings.legacyHost
export { $http, $solveImage, $store, base }

const services = {
  $http,
  $store,
  $util,
  $noMultipleClicks,
  $knoMultipleClicks,
  base,
  $solveImage,
  $imageURL,
  $filesURL,
  serverUrl,
}

/** Functions that templates apply to values. */
const filters = { formatDate: formatDateFilter, clamp, clip, question_type, timeLineStr }

type Services = typeof services & typeof filters

declare module 'vue' {
  interface ComponentCustomProperties extends Services {}
  interface GlobalComponents {
    audioPlayer: typeof AudioPlayer
    TabBar: typeof TabBar
  }
}

export function installServices(app: App): void {
  Object.assign(app.config.globalProperties, services, filters)
  // any page may draw these without importing them; they are loaded with the first that does
  app.component(
    'audioPlayer',
    defineAsyncComponent(() => import('@/components/audioPlayer/audioPlayer.vue')),
  )
  app.component(
    'TabBar',
    defineAsyncComponent(() => import('@/components/tab-bar/TabBar.vue')),
  )
}
