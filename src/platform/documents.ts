import { packaged } from '@/settings'
import { openBrowser } from './device'
import { download } from './http'

/**
 * Shows a document in the phone's viewer for its type; where no window may open for it, it is saved. Fails when it can't
 * be had, and when it is given up.
 */
export async function openDocument(url: string, type: string, signal: AbortSignal): Promise<void> {
  // a package's web view can neither show it nor save it
  if (packaged) return openBrowser(url)
  const file = await download(url, { signal })
  const address = URL.createObjectURL(new Blob([file], { type }))
  if (!open(address)) {
    const link = document.createElement('a')
    link.href = address
    link.download = ''
    link.click()
  }
  // the viewer has read it by then
  setTimeout(() => URL.revokeObjectURL(address), 60_000)
}
