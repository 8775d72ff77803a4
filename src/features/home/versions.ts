/** The newest published version of the app, and whether it is newer than the running one. */
import { $http, type CallOptions } from '@/common/ajax'
import { openBrowser, systemInfo } from '@/platform/device'
import { getStorage, setStorage } from '@/platform/storage'
import { packaged, standIns } from '@/settings'

export interface VersionInfo {
  /** Three numbers, as in 4.1.1 */
  versionNum: string
  /** 1: the home tab may offer it on that system by itself */
  ios?: number
  android?: number
  /** The release notes, as HTML */
  text?: string
  /** Where Android's package is */
  apkUrl?: string
  /** The app's page in the iOS store */
  versionLink?: string
}

const partsOf = (version: string): number[] => version.split('.').map(Number)

/** Part by part, so that 2.10.0 comes after 2.9.9. A text that is no version is never newer. */
export function isNewer(published: string, running: string): boolean {
  const here = partsOf(running)
  const there = partsOf(published)
  if (there.length !== 3 || there.some(Number.isNaN)) return false
  const first = there.findIndex((part, place) => part !== here[place])
  return first >= 0 && (there[first] ?? 0) > (here[first] ?? 0)
}

/** What the back end has published; nothing where it names none. */
export async function getPublishedVersion(options?: CallOptions): Promise<VersionInfo | undefined> {
  const path = '/personal/getVersionUpdating'
  const { data } = await $http.get<{ data?: VersionInfo[] | null }>(path, {}, { noAuth: true, ...options })
  return data?.[0]
}

/** A browser fetches the newest app by itself; the stand-ins play a package there. */
export const updatesItself = (): boolean => !packaged && !standIns

/**
 * Where the phone's own system gets the version from, outside the app: only a secure address is good enough for an
 * installation.
 */
function addressOf({ apkUrl, versionLink }: VersionInfo): string {
  if (updatesItself()) return ''
  const address = { android: apkUrl, ios: versionLink, other: '' }[systemInfo().system] ?? ''
  return /^https:\/\//i.test(address) ? address : ''
}

/** Newer than the running app, and to be had on this phone. */
export const isOffered = (version: VersionInfo): boolean =>
  isNewer(version.versionNum, systemInfo().appVersion) && addressOf(version) !== ''

/** Leaves it to the phone's browser or store. */
export const openDownload = (version: VersionInfo): void => openBrowser(addressOf(version))

const FOUND = 'showUploadTime'
const DAY = 24 * 60 * 60 * 1000

/** The version that the home tab offers by itself, at most once a day; nothing where there is none. */
export async function findUpdate(): Promise<VersionInfo | undefined> {
  const found = Number(getStorage(FOUND))
  if (found && Date.now() - found <= DAY) return undefined
  const published = await getPublishedVersion({ quiet: true })
  if (!published || !isOffered(published)) return undefined
  setStorage(FOUND, Date.now())
  return published[systemInfo().system === 'ios' ? 'ios' : 'android'] === 1 ? published : undefined
}
