import { useRecord } from '@/components/list-state/useRecord'
import { onPage } from '@/platform/page'
import { getSignUpState } from './api'

/** Asked for anew whenever the page comes back into sight: the platform may have decided meanwhile. */
export function useSignUpState() {
  const state = useRecord(getSignUpState)
  // at the page's first show the first answer is still on its way
  onPage('show', () => {
    if (state.record) state.load()
  })
  return state
}
