import { watch } from 'vue'
import { reread } from '@/platform/pageStack'

/**
 * What kept a list or a record away has mostly kept away what stands beside it, which has no button of its own: another
 * try for the one, `onRetry(chapters, findBook)`, reads the other as well. What fails then is told by the first alone.
 */
export function onRetry(shown: { readonly state: string }, read: () => unknown): void {
  watch(
    () => shown.state,
    (_, before) => before === 'failed' && reread(read),
  )
}
