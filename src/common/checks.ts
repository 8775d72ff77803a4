/** Ordered checks of a form: each row is a test and the text that the user reads when it fails. */
import { computed, nextTick, ref } from 'vue'
import { focusFirstError } from '@/platform/device'
import { toast } from '@/platform/toast'

export interface Check<Field extends string = string> {
  /** Under which field the text stands; none where all texts are toasts */
  field?: Field
  passes: unknown
  text: string
}

/** Tells the user of the first check that fails. True when all pass. */
export function passAll(checks: Check[], duration?: number): boolean {
  const failed = checks.find(({ passes }) => !passes)
  if (failed) toast(failed.text, { duration })
  return !failed
}

/** Shows every failed check under its field, from the first attempt on, until it passes. */
export function useFieldChecks<Field extends string>(checks: () => Check<Field>[]) {
  const attempted = ref(false)
  const errors = computed(() => {
    const texts: Partial<Record<Field, string>> = {}
    for (const { field, passes, text } of attempted.value ? checks() : []) {
      if (field && !passes) texts[field] ??= text
    }
    return texts
  })
  return {
    errors,
    pass(): boolean {
      attempted.value = true
      const passes = Object.keys(errors.value).length === 0
      if (!passes) void nextTick(focusFirstError)
      return passes
    },
    /** The fields are shown anew, as if nobody had tried yet */
    reset(): void {
      attempted.value = false
    },
  }
}
