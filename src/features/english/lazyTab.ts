import { defineAsyncComponent, h } from 'vue'
import ListState from '@/components/list-state/ListState.vue'

/** The home tab is there before its English page: that one comes when it is wanted, and again where the line broke. */
export const EnglishTab = defineAsyncComponent({
  loader: () => import('./EnglishTab.vue'),
  loadingComponent: () => h(ListState, { state: 'loading' }),
  onError: (_error, retry) => setTimeout(retry, 3000),
})
