import { openSystemView } from '@/platform/device'
import { openPage } from '@/platform/pageStack'

/** Shows an outside page: in the system's own view, or where there is none in one of the app's pages. */
export async function openOutside(url: string): Promise<void> {
  const shown = await openSystemView(url).catch((error) => console.error('system view', error))
  if (!shown) openPage('/pages/home/outside-view', { url })
}
