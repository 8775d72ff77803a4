/** The ways into the practice hubs of the home tab. */
import { openPage } from '@/platform/pageStack'

/**
 * `as const` keeps each address as its literal type.
 */
export const routes = {
  special: '/pages/home/SpecializedExercises/SpecializedExercises',
  sprintPapers: '/pages/home/Machine-test-paper/Machine-test-paper',
  signUpNotice: '/pages/home/newcomer-notice/newcomer-notice',
} as const

interface Bank {
  bank?: string
  title?: string
}

/**
 * The page gets these under other names: `bank` as `id`, `title` as `name` and `count` as `total`,
 * so both ends must change together.
 */
export const openSpecialPractice = ({ bank, title, count }: Bank & { count: number }) =>
  openPage(routes.special, { name: title, id: bank, total: count })
export const openSprintPapers = ({ bank, title }: Bank) => openPage(routes.sprintPapers, { id: bank, name: title })
