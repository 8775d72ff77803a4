import { chooseAction } from '@/platform/actionSheet'
import type { ExamPlace } from './routes'

const places: ExamPlace[] = ['mock', 'room']

/** Where a paper is taken: in the exam of the app, or in the picture of the official exam room. Nothing for neither. */
export async function chooseExam(): Promise<ExamPlace | undefined> {
  return places[(await chooseAction([{ name: '模拟考试' }, { name: '真实考场' }])) ?? -1]
}
