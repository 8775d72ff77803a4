import { computed } from 'vue'
import { accepted } from '@/common/ajax'
import { useKnown } from '@/common/known'
import { getStorage } from '@/platform/storage'
import { getBalance } from './api'

/** The user's coins, in yuan: "12.34", and "--" until they are known. A guest has none. */
export function useBalance() {
  const { value: fen } = useKnown(async () =>
    getStorage('token') ? (accepted(await getBalance()).data?.balance ?? 0) : 0,
  )
  return computed(() => (fen.value === undefined ? '--' : String(fen.value / 100)))
}
