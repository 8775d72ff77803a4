import type { Component } from 'vue'
import { askOverPage } from '@/platform/overPage'
import ListSheet from './ListSheet.vue'
import type { ColumnsQuestion, ListQuestion, Question, RegionQuestion, TimeQuestion, Value } from './questions'
import RegionSheet from './RegionSheet.vue'
import WheelSheet from './WheelSheet.vue'

const sheets: Record<NonNullable<Question['kind']>, Component> = {
  list: ListSheet,
  region: RegionSheet,
  columns: WheelSheet,
  year: WheelSheet,
  month: WheelSheet,
  date: WheelSheet,
  datetime: WheelSheet,
}

/** Opens a sheet with `current` marked, and gives the choice; nothing when the user closes it. */
export function pick<V extends Value>(
  question: ListQuestion<V> & { many: true; current?: readonly V[] },
): Promise<V[] | undefined>
export function pick<V extends Value>(question: ListQuestion<V> & { current?: unknown }): Promise<V | undefined>
export function pick<V extends Value>(question: ColumnsQuestion<V> & { current?: unknown }): Promise<V[] | undefined>
export function pick(question: (TimeQuestion | RegionQuestion) & { current?: unknown }): Promise<string | undefined>
export function pick(question: Question & { current?: unknown }): Promise<unknown>
export function pick({ current, ...question }: Question & { current?: unknown }): Promise<unknown> {
  return askOverPage(sheets[question.kind ?? 'list'], { question, current })
}
