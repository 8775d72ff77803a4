/** One article: read again after every like and collection, so that its signs tell what the back end holds. */
import { computed, shallowRef, toRefs } from 'vue'
import { done } from '@/common/ajax'
import { requireSignIn } from '@/common/session'
import { useSubmitOnce } from '@/common/submitOnce'
import { lookAfter } from '@/common/unlessDone'
import { useRecord } from '@/components/list-state/useRecord'
import { collectArticle, countReading, getArticle, getArticleQuestions, likeArticle } from './api'

const listOf = (text: string | null | undefined) => (text ?? '').split(',').filter(Boolean)

export function useArticle(id: string) {
  const found = useRecord(getArticle, { of: id, none: '该文章不存在' })
  const { record: article, notice } = toRefs(found)
  const questions = shallowRef<{ id: number; title: string }[]>([])

  async function findQuestions() {
    const reply = await getArticleQuestions(id)
    if (done(reply)) questions.value = reply.data ?? []
  }

  type Toggled = [send: typeof likeArticle, key: 'likeStatus' | 'collectStatus']
  const { busy: toggling, submit: toggle } = useSubmitOnce(async (...[send, key]: Toggled) => {
    const shown = article.value
    if (!shown || !requireSignIn()) return false
    const wanted = shown[key] ? 0 : 1
    await lookAfter(send(shown.id, wanted), found.refresh, () => article.value?.[key] === wanted)
    return false
  })

  if (id) {
    findQuestions().catch((error) => console.error('questions of an article', error))
    countReading(id).catch((error) => console.error('reading', error))
  }

  return {
    article,
    questions,
    notice,
    toggling,
    /** The second of the labels is the one to show */
    label: computed(() => (article.value?.label ?? '').split(',')[1]),
    keywords: computed(() => listOf(article.value?.keyword)),
    like: () => toggle(likeArticle, 'likeStatus'),
    collect: () => toggle(collectArticle, 'collectStatus'),
  }
}
