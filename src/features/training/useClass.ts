import { computed, toRefs } from 'vue'
import { useRecord } from '@/components/list-state/useRecord'
import { getClass } from './api'
import { tappedClass } from './openClass'
import type { ClassRecord } from './types'

/** One class, asked for whenever its page shows. What the list knew of it is there at once. */
export function useClass(id: string) {
  const found = useRecord(getClass, { of: id, none: id ? '班次已下架' : '班次不存在' })
  const { record: open, notice } = toRefs(found)
  /** The back end has none, or none any more */
  const gone = computed(() => found.state === 'empty')
  const value = computed<Partial<ClassRecord> | undefined>(() =>
    gone.value ? undefined : (open.value ?? tappedClass(id)),
  )
  /** `open`: nothing before the back end has answered, and when the class was withdrawn */
  return { value, open, gone, notice, load: found.refresh }
}
