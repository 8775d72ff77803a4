import { requireSignIn } from '@/common/session'
import { openPage } from '@/platform/pageStack'
import { classDetail } from './routes'
import type { ClassRecord } from './types'

type Tapped = Omit<ClassRecord, 'tags'>
let tapped: Tapped | undefined

/** Opens a class out of a list; guests sign in first. */
export function openClass(row: Tapped): void {
  if (!requireSignIn('oneClick')) return
  tapped = row
  openPage(classDetail, { id: row.id })
}

/** What the list knew of a class, for the first moment of its page. */
export const tappedClass = (id: string) => (String(tapped?.id) === id ? tapped : undefined)
