/** One article: read again after every like and collection, so that its signs tell what the back end holds. */
import { computed, ref, shallowRef, toRefs } from 'vue'
import { attempt, done } from '@/common/ajax'
import { requireSignIn } from '@/common/session'
import { useRecord } from '@/components/list-state/useRecord'
import { collectArticle, countReading, getArticle, getArticleQuestions, likeArticle } from './api'

const listOf = (text: string | null | undefined) => (text ?? '').split(',').filter(Boolean)

export function useArticle(id: string) {
  const found = useRecord(getArticle, { of: id, none: '该文章不存在' })
  const { record: article, notice } = toRefs(found)
  const questions = shallowRef<{ id: number; title: string }[]>([])
  const toggling = ref(false)

  async function findQuestions() {
    const reply = await getArticleQuestions(id)
    if (done(reply)) questions.value = reply.data ?? []
  }

  const toggler = (send: typeof likeArticle, key: 'likeStatus' | 'collectStatus') => async () => {
    const shown = article.value
    if (!shown || toggling.value || !requireSignIn()) return
    toggling.value = true
    await attempt(send(shown.id, shown[key] ? 0 : 1))
    await found.load()
    toggling.value = false
  }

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
    like: toggler(likeArticle, 'likeStatus'),
    collect: toggler(collectArticle, 'collectStatus'),
  }
}
