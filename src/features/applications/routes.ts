/** Where the lists of applications lead. */
import { recruitmentRoutes } from '@/features/recruitment'
import { openPage } from '@/platform/pageStack'

export const openResume = (userId: number) => openPage(recruitmentRoutes.resume, { id: userId })
