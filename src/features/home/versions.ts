/** The newest published version of the app, and whether it is newer than the running one. */
import { $http, type CallOptions } from '@/common/ajax'
import { systemInfo } from '@/platform/device'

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

/** Compared part by part, as numbers: 1.3.0 is newer than 1.2.100. A text that is no version is never newer. */
export function isNewer(published: string, running: string): boolean {
  const [wanted, present] = [published, running].map((version) => version.split('.').map(Number))
  if (!wanted || !present || [...wanted, ...present].some(Number.isNaN)) return false
  for (let part = 0; part < Math.max(wanted.length, present.length); part += 1) {
    const difference = (wanted[part] ?? 0) - (present[part] ?? 0)
    if (difference) return difference > 0
  }
  return false
}

/** What the back end has published; nothing where it names none. */
export async function getPublishedVersion(options?: CallOptions): Promise<VersionInfo | undefined> {
  const path = '/personal/getVersionUpdating'
  const { data } = await $http.get<{ data?: VersionInfo[] | null }>(path, {}, { noAuth: true, ...options })
  return data?.[0]
}

/** Where the phone's own system gets the version from; only a secure address is good enough for an installation. */
export function sourceOf({ apkUrl = '', versionLink = '' }: VersionInfo): string {
  const { system } = systemInfo()
  const address = { android: apkUrl, ios: versionLink, other: '' }[system]
  return /^https:\/\//i.test(address) ? address : ''
}
