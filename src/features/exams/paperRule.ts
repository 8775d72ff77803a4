/** How many questions of each section the user wants in a paper. */
import type { Check } from '@/common/checks'
import { parseJson } from '@/common/json'
import type { Section } from './api'

/** A section with what the user has typed for it. */
export type RuleSection = Section & { qusetionNum: string }

export const countOf = ({ qusetionNum }: Pick<RuleSection, 'qusetionNum'>): number => Number(qusetionNum) || 0
export const sumOf = (sections: RuleSection[]): number => sections.reduce((sum, section) => sum + countOf(section), 0)

/** What the back end keeps as JSON text, filled into the fields. */
export function withRule(sections: Section[], text: string | undefined): RuleSection[] {
  const rule = parseJson<Record<string, number>>(text, {})
  return sections.map((section) => ({ ...section, qusetionNum: rule[section.id] ? String(rule[section.id]) : '' }))
}

/** Of the fields as they stand. */
export const ruleOf = (sections: RuleSection[]): Record<string, number> =>
  Object.fromEntries(sections.filter(countOf).map((section) => [section.id, countOf(section)]))

export const tooMany = (total: number, qnum: number): Check => ({ passes: total <= qnum, text: '超过题数总量了' })
export const ruleChecks = (total: number, qnum: number): Check[] => [
  tooMany(total, qnum),
  { passes: total >= qnum, text: `题数还未满${qnum}道哦` },
]
