import { ref, shallowRef } from 'vue'
import { done } from '@/common/ajax'
import { resumeApi } from '@/features/resume'
import { toast } from '@/platform/toast'
import { type CertificateContent, readContent } from './lookup'

/** Refused, the number may be wrong; failed, another try may help */
type Outcome =
  | { state: 'waiting' | 'none' | 'refused' }
  | { state: 'failed'; failure?: unknown }
  | { state: 'found'; content: CertificateContent }

async function lookUp(idNumber: string): Promise<Outcome> {
  const reply = await resumeApi.findCertificates(idNumber, { showLoading: true })
  if (!done(reply)) return { state: 'refused' }
  if (!reply.data) return { state: 'none' }
  const content = readContent(reply.data.certificateContent)
  return content ? { state: 'found', content } : { state: 'failed' }
}

/** Looks up what stands under an identity number. Of several questions the newest is answered. */
export function useLookup() {
  const idNumber = ref('')
  const outcome = shallowRef<Outcome>({ state: 'waiting' })
  let latest = 0

  async function getPersonnelInfo(): Promise<void> {
    if (!idNumber.value) {
      toast('请输入身份证号')
      return
    }
    latest += 1
    const turn = latest
    outcome.value = { state: 'waiting' }
    const found = await lookUp(idNumber.value).catch((failure): Outcome => ({ state: 'failed', failure }))
    if (turn === latest) outcome.value = found
  }
  return { idNumber, outcome, getPersonnelInfo }
}
