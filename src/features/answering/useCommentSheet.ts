import { ref, useTemplateRef } from 'vue'
import { done } from '@/common/ajax'
import { getUserInfo } from './api'

/** The screen draws the comments under the ref `messagePop`. */
export function useCommentSheet() {
  const sheet = useTemplateRef<{ open(): void }>('messagePop')
  const isMuted = ref<number>()

  async function openComments() {
    sheet.value?.open()
    const reply = await getUserInfo().catch((error) => console.error(error))
    if (reply && done(reply)) isMuted.value = reply.data?.is_muted
  }
  return { isMuted, openComments }
}
