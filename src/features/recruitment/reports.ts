/** What can be reported, and for which reasons. */
import { reportCrew, reportPost } from './api'

export const reports = {
  post: {
    heading: '请描述该职位存在的问题',
    reasons: ['变相收费', '虚假公司', '虚假船况', '薪资不实'],
    send: reportPost,
  },
  crew: {
    heading: '请描述该船员存在的问题',
    reasons: ['资历造假', '证书造假', '虚假信息', '恶意刷屏'],
    send: reportCrew,
  },
}
export type ReportKind = keyof typeof reports

/** Whether a reason is ticked; nothing as long as its box was never touched. */
export type Tick = boolean | undefined

/** The back end reads the reasons by their number: false untouched, "true" ticked, an empty text once unticked. */
export function reportText(ticks: readonly Tick[], note: string): string {
  const reasons = ticks.map((tick, at) => [`reson${at + 1}`, tick === undefined ? false : tick ? 'true' : ''])
  return JSON.stringify({ ...Object.fromEntries(reasons), note })
}
