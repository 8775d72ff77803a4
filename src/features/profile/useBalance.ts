import { ref } from 'vue'
import * as api from './api'

/** The user's coins in fen. A request that fails leaves the last known number. */
export function useBalance() {
  const balance = ref(0)
  async function getBalance(): Promise<void> {
    try {
      balance.value = (await api.getBalance()).data?.balance ?? balance.value
    } catch (error) {
      console.error(error)
    }
  }
  return { balance, getBalance }
}
