import { onScopeDispose, ref } from 'vue'
import { onPage } from '@/platform/page'

/** The time, for what a page says of it: renewed whenever the page shows, and every minute. */
export function useNow() {
  const now = ref(Date.now())
  const renew = () => {
    now.value = Date.now()
  }
  onPage('show', renew)
  const timer = setInterval(renew, 60_000)
  onScopeDispose(() => clearInterval(timer))
  return now
}
