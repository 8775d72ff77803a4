/** One article: read again after every like and collection, so that its signs tell what the back end holds. */
import { computed, ref, shallowRef } from 'vue'
import { attempt, done } from '@/common/ajax'
import { requireSignIn } from '@/common/session'
import { type Article, collectArticle, countReading, getArticle, getArticleQuestions, likeArticle } from './api'

const listOf = (text: string | null | undefined) => (text ?? '').split(',').filter(Boolean)

export function useArticle(id: string) {
  const article = shallowRef<Article>()
  const questions = shallowRef<{ id: number; title: string }[]>([])
  const state = ref<'loading' | 'ready' | 'failed'>('loading')
  const toggling = ref(false)

  async function read() {
    const reply = await attempt(getArticle(id))
    if (reply?.data) article.value = reply.data
    state.value = article.value ? 'ready' : 'failed'
  }
  async function findQuestions() {
    const reply = await getArticleQuestions(id)
    if (done(reply)) questions.value = reply.data ?? []
  }
  function open() {
    state.value = 'loading'
    read()
    findQuestions().catch((error) => console.error('questions of an article', error))
  }

  const toggler = (send: typeof likeArticle, key: 'likeStatus' | 'collectStatus') => async () => {
    const shown = article.value
    if (!shown || toggling.value || !requireSignIn()) return
    toggling.value = true
    await attempt(send(shown.id, shown[key] ? 0 : 1))
    await read()
    toggling.value = false
  }

  open()
  countReading(id).catch((error) => console.error('reading', error))

  return {
    article,
    questions,
    state,
    toggling,
    open,
    /** The second of the labels is the one to show */
    label: computed(() => (article.value?.label ?? '').split(',')[1]),
    keywords: computed(() => listOf(article.value?.keyword)),
    like: toggler(likeArticle, 'likeStatus'),
    collect: toggler(collectArticle, 'collectStatus'),
  }
}
