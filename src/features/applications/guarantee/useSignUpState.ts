import { useRecord } from '@/components/list-state/useRecord'
import { getSignUpState } from './api'

/** Asked for anew whenever the page comes back into sight: the platform may have decided meanwhile. */
export function useSignUpState() {
  const state = useRecord(getSignUpState)
  return state
}
