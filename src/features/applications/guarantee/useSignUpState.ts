import { useRecord } from '@/components/list-state/useRecord'
import { onReturn } from '@/platform/page'
import { getSignUpState } from './api'

/** Asked for anew whenever the page comes back into sight: the platform may have decided meanwhile. */
export function useSignUpState() {
  const state = useRecord(getSignUpState)
  onReturn(state.load)
  return state
}
