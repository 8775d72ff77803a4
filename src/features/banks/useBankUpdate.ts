import { ref } from 'vue'
import { done } from '@/common/ajax'
import { checkNetwork } from '@/common/network'
import { checkUpdates } from './api'
import { findBank } from './bankList'
import { isOutdated } from './catalogue'

/** Whether a newer edition of a bank is out, for the practice hubs that offer it by `QuestionBankUpdate`. */
export function useBankUpdate(bankId: string) {
  const isUpdated = ref(false)
  const relations = ref<(number | string)[]>([])

  /** Asked in the background: without an answer the page stays as it is. */
  async function getUpdate(): Promise<void> {
    if (!bankId || !(await checkNetwork())) return
    try {
      const reply = await checkUpdates([Number(bankId)])
      if (!done(reply)) return
      const edition = reply.data?.[bankId]
      const bank = findBank(bankId)
      // what is incomplete can be updated without a newer edition
      relations.value = edition?.relations ?? bank?.relations ?? []
      isUpdated.value = isOutdated(edition?.update_time, bank)
    } catch (error) {
      console.error('update check', error)
    }
  }
  return { isUpdated, relations, getUpdate }
}
