/** Where the lists of applications lead, and the way to the messages. */
import { routes } from '@/features/recruitment/routes'
import { openPage } from '@/platform/pageStack'

export const openResume = (userId: number) => openPage(routes.resume, { id: userId })
export const openMessages = () => openPage('/pages/chat/chat')
