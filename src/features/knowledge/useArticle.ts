/** One article: read again after every like and collection, so that its signs tell what the back end holds. */
import { computed, toRefs } from 'vue'
import { accepted, attempt } from '@/common/ajax'
import { useKnown } from '@/common/known'
import { requireSignIn } from '@/common/session'
import { useSubmitOnce } from '@/common/submitOnce'
import { useRecord } from '@/components/list-state/useRecord'
import { countReading, getArticle, getArticleQuestions, markArticle } from './api'

const listOf = (text: string | null | undefined) => (text ?? '').split(',').filter(Boolean)

export function useArticle(id: string) {
  const found = useRecord(getArticle, { of: id, none: '该文章不存在' })
  const { record: article, notice } = toRefs(found)
  const { value: questions } = useKnown(async () => accepted(await getArticleQuestions(id)).data ?? [], {
    start: id ? undefined : 'call',
  })

  const { busy: toggling, submit: toggle } = useSubmitOnce(async (mark: 'likeStatus' | 'collectStatus') => {
    const shown = article.value
    if (!shown || !requireSignIn()) return false
    const status = shown[mark] ? 0 : 1
    if (await attempt(markArticle(shown.id, mark, status))) found.patch({ [mark]: status })
    return false
  })

  if (id) countReading(id).catch((error) => console.error('reading', error))

  return {
    article,
    questions,
    notice,
    toggling,
    /** The second of the labels is the one to show */
    label: computed(() => (article.value?.label ?? '').split(',')[1]),
    keywords: computed(() => listOf(article.value?.keyword)),
    like: () => toggle('likeStatus'),
    collect: () => toggle('collectStatus'),
  }
}
