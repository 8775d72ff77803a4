import { openSystemView } from '@/platform/device'
import { openPage } from '@/platform/pageStack'

/** Shows an outside page: in the system's own view, or where there is none in one of the app's pages. */
export const openOutside = (url: string) => openSystemView(url) || openPage('/pages/home/outside-view', { url })
