import { chooseAction } from '@/platform/actionSheet'

const places = ['mock', 'room'] as const

/** Where a paper is taken: in the exam of the app, or in the picture of the official exam room. Nothing for neither. */
export async function chooseExam(): Promise<(typeof places)[number] | undefined> {
  return places[(await chooseAction([{ name: '模拟考试' }, { name: '真实考场' }])) ?? -1]
}
