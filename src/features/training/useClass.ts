import { computed } from 'vue'
import { onPage } from '@/platform/page'
import { getClass } from './api'
import { tappedClass } from './openClass'
import type { ClassRecord } from './types'
import { useRecord } from './useRecord'

/** One class, asked for whenever its page shows. What the list knew of it is there at once. */
export function useClass(id: string) {
  const { found: open, state, load } = useRecord(() => getClass(id))
  onPage('show', load)
  const value = computed<Partial<ClassRecord> | undefined>(() => open.value ?? tappedClass(id))
  /** `open`: nothing before the back end has answered, and when the class was withdrawn */
  return { value, open, state, load }
}
