import { ref, useTemplateRef } from 'vue'
import { getUserInfo } from '@/common/userApi'

/** The screen draws the comments under the ref `messagePop`. */
export function useCommentSheet() {
  const sheet = useTemplateRef<{ open(): void }>('messagePop')
  const isMuted = ref<number>()

  async function openComments() {
    sheet.value?.open()
    const reply = await getUserInfo().catch((error) => console.error(error))
    if (reply) isMuted.value = reply.data.is_muted
  }
  return { isMuted, openComments }
}
