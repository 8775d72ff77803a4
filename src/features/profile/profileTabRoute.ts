import { switchTab } from '@/platform/pageStack'

/** For pages that are left to the profile tab, whatever lies below them. */
export function backToTab(): true {
  switchTab('/pages/mine/index')
  return true
}
