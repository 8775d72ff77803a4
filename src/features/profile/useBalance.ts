import { computed, ref } from 'vue'
import { accepted } from '@/common/ajax'
import { getStorage } from '@/platform/storage'
import * as api from './api'

/** The user's coins. A request that fails leaves the last known number. */
export function useBalance() {
  const fen = ref<number>()
  async function getBalance(): Promise<void> {
    if (!getStorage('token')) fen.value = 0
    else fen.value = accepted(await api.getBalance()).data?.balance ?? 0
  }
  return {
    /** In yuan: "12.34", and "--" until it is known */
    yue: computed(() => (fen.value === undefined ? '--' : String(fen.value / 100))),
    getBalance: () => getBalance().catch((error) => console.error(error)),
  }
}
