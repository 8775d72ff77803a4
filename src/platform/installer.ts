/** Puts a newer package in the place of the running app. Only Android lets an app do that. */
import { packaged, standIns } from '@/settings'
import { systemInfo } from './device'

export interface Installer {
  /** Saves the package from a secure address; gives the path of the file. Fails where it doesn't arrive whole. */
  download(url: string, options: { onProgress: (percent: number) => void; signal: AbortSignal }): Promise<string>
  /**
   * Hands a saved package to the phone, which asks its user; settles once that is over. False for one whose name or
   * certificate isn't that of the running app: it is deleted.
   */
  install(path: string): Promise<boolean>
}

/** None in a browser, which fetches the newest app by itself, and on an iPhone, whose store does. */
export async function findInstaller(): Promise<Installer | undefined> {
  if (systemInfo().system !== 'android') return undefined
  if (packaged) return (await import('./androidInstaller')).installer
  return standIns ? (await import('./stand-ins/installer')).installer : undefined
}
