import { openPage } from '@/platform/pageStack'

/** Shows an outside page in one of the app's own. */
export const openOutside = (url: string) => openPage('/pages/home/outside-view', { url })
