/** Ordered checks of a form: each row is a test and the text that the user reads when it fails. */
import { computed, nextTick, ref } from 'vue'
import { focusFirstError } from '@/platform/device'
import { showErrorBar, toast } from '@/platform/toast'

export interface Check<Field extends string = string> {
  /** Under which field the text stands; none where all texts are toasts */
  field?: Field
  passes: unknown
  text: string
  /** Told as a toast, wherever the form's other texts stand */
  toasts?: true
}

/** Whether the user has given a value: 0 and false are values, blanks are none. */
export function isFilled(value: unknown): boolean {
  if (typeof value === 'string') return value.trim() !== ''
  return value !== undefined && value !== null && !(Array.isArray(value) && value.length === 0)
}

export const isMobile = (text: string): boolean => /^1[3-9]\d{9}$/.test(text)

/**
 * A mobile number without what phones paste along: blanks, hyphens, invisible marks, the country's code. Any other text
 * stays as it is, so that a number can also be typed in groups, and an extension keeps its hyphen.
 */
export function plainMobile(text: string): string {
  const bare = text.replace(/[\s\p{Cf}\p{Pd}().]/gu, '').replace(/^(\+|00)?86(?=1)/, '')
  return isMobile(bare) ? bare : text
}

/** Eighteen characters with a date of birth among them; the check digit is left to the authorities. */
export const isIdNumber = (text: string): boolean =>
  /^[1-9]\d{5}(18|19|20)\d{2}(0[1-9]|1[0-2])(0[1-9]|[12]\d|3[01])\d{3}[\dXx]$/.test(text)

function tellFirst(checks: Check[], tell: (text: string) => void): boolean {
  const failed = checks.find(({ passes }) => !passes)
  if (failed) (failed.toasts ? toast : tell)(failed.text)
  return !failed
}

/** Tells the user of the first check that fails. True when all pass. */
export const passAll = (checks: Check[], duration?: number): boolean =>
  tellFirst(checks, (text) => toast(text, { duration }))

/** The same in a bar at the head of the screen. */
export const passAllByBar = (checks: Check[]): boolean => tellFirst(checks, showErrorBar)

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
