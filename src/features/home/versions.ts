/** The newest published version of the app, and whether it is newer than the running one. */
import { $http, type CallOptions } from '@/common/ajax'
import { openBrowser, systemInfo } from '@/platform/device'
import { getStorage, setStorage } from '@/platform/storage'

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

/** Three numbers as one. A part of 100 or more carries into the next: 1.100.0 is as new as 2.0.0. */
function versionValue(version: string): number {
  const [major = Number.NaN, minor = Number.NaN, patch = Number.NaN] = version.split('.').map(Number)
  return major * 10_000 + minor * 100 + patch
}

/** A text that is no version is never newer. */
export const isNewer = (published: string, running: string): boolean => versionValue(published) > versionValue(running)

/** What the back end has published; nothing where it names none. */
export async function getPublishedVersion(options?: CallOptions): Promise<VersionInfo | undefined> {
  const path = '/personal/getVersionUpdating'
  const { data } = await $http.get<{ data?: VersionInfo[] | null }>(path, {}, { noAuth: true, ...options })
  return data?.[0]
}

/**
 * Where the phone's own system gets the version from, outside the app: only a secure address is good enough for an
 * installation. A browser fetches the newest app by itself.
 */
export function update({ apkUrl = '', versionLink = '' }: VersionInfo): void {
  const address = { android: apkUrl, ios: versionLink, other: '' }[systemInfo().system]
  if (/^https:\/\//i.test(address)) openBrowser(address)
}

const FOUND = 'showUploadTime'
const DAY = 24 * 60 * 60 * 1000

/** The version that the home tab offers by itself, at most once a day; nothing where there is none. */
export async function findUpdate(): Promise<VersionInfo | undefined> {
  const found = Number(getStorage(FOUND))
  if (found && Date.now() - found <= DAY) return undefined
  const published = await getPublishedVersion({ quiet: true })
  const { system, appVersion } = systemInfo()
  if (!published || !isNewer(published.versionNum, appVersion)) return undefined
  setStorage(FOUND, Date.now())
  return published[system === 'ios' ? 'ios' : 'android'] === 1 ? published : undefined
}
