/** The articles on a question: those linked to it, those on its key words, and those that the user wants linked. */
import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { accepted, attempt } from '@/common/ajax'
import { useToast } from '@/common/submitOnce'
import { usePageQuery } from '@/platform/page'
import { getStorage } from '@/platform/storage'
import { type Article, findArticles, getArticlesAbout, getLinkedArticles, requestLink } from './api'

const MOST_KEYWORDS = 3

interface StoredQuestion {
  id?: number
  keyword?: string | string[] | null
}

/**
 * A text is split at commas, loses its empty parts and is then cut: 'a,,b,c,d' gives a, b, c. An
 * array is taken as it is, and a missing value gives an empty list.
 */
const keywordsOf = ({ keyword }: StoredQuestion) =>
  Array.isArray(keyword) ? keyword : (keyword ?? '').split(',').filter(Boolean).slice(0, MOST_KEYWORDS)

/** A list that is asked for again and again: the reply to the last question counts. */
function useArticles(ask: (about: string) => ReturnType<typeof getLinkedArticles>) {
  const articles = ref<Article[]>([])
  const state = ref<'loading' | 'failed' | 'empty'>('empty')
  const failure = shallowRef<unknown>()
  let latest = ''
  async function load(about: string) {
    // Set before the wait, and for an empty text too, so that a reply still on its way is dropped
    // after the field has been emptied.
    latest = about
    if (!about) {
      articles.value = []
      state.value = 'empty'
      return
    }
    state.value = 'loading'
    try {
      const { data } = accepted(await ask(about))
      // With 'a' asked and then 'b', a late reply to 'a' finds 'b' here and changes nothing.
      if (latest !== about) return
      if (Array.isArray(data)) articles.value = data
      // Set after any success, even with articles found: it means neither loading nor failed, not
      // that the list has no rows.
      state.value = 'empty'
    } catch (error) {
      console.error('articles', about, error)
      // A failure that has been overtaken is logged but must not cover the newer question's state.
      if (latest !== about) return
      failure.value = error
      state.value = 'failed'
    }
  }
  return { articles, state, failure, load }
}

export function useLinkedArticles() {
  const toast = useToast()
  const { id = '' } = usePageQuery()
  const question: StoredQuestion = getStorage('currQuestion') || {}
  const keywords = keywordsOf(question)

  const linked = useArticles(getLinkedArticles)
  const suggested = useArticles(getArticlesAbout)
  const found = useArticles(findArticles)
  // Needs no wait and no catch, as `load` turns failures into state.
  void linked.load(id)

  const word = ref(keywords[0] ?? '')
  // Immediate, so the first key word is looked up without a tap. The search below starts empty and
  // waits for a change.
  watch(word, suggested.load, { immediate: true })
  const searched = ref('')
  watch(searched, found.load)

  // Reactive, because `found` is computed from it and marks each article that was asked for.
  const submitted = reactive(new Set<number>())
  async function submit(article: number) {
    if (submitted.has(article)) return
    // Marked before the request, so a second tap meanwhile does nothing; a failed request takes
    // the mark away and allows another try.
    submitted.add(article)
    if (await attempt(requestLink(question.id ?? id, article))) toast('申请成功')
    else submitted.delete(article)
  }

  return {
    keywords,
    word,
    searched,
    linked: linked.articles,
    suggested: suggested.articles,
    /** What stands in place of the suggested ones */
    notice: computed(() => ({
      state: suggested.state.value,
      failure: suggested.failure.value,
      // Asks for the word chosen at the time of the tap, not the one that failed.
      onAction: () => suggested.load(word.value),
    })),
    found: computed(() =>
      found.articles.value.map((article) => ({ ...article, isSubmitted: submitted.has(article.id) })),
    ),
    submit,
  }
}
