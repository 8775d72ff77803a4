import { paperStorage } from '@/common/paperStorage'
import type { OfflineExamData } from '@/common/practiceRecord'
import { changeRecord } from '@/common/recordStorage'

/** Begins the sequential practice anew. The wrong answers of all lists, marks, collections and notes stay. */
export function resetPractice(contentsId: string): void {
  const storage = new paperStorage(contentsId)
  if (!storage.getItem('offlineExamData')) return
  changeRecord(storage, ({ answers: _answers, errorAnswer: _errorAnswer, progress, ...rest }): OfflineExamData => {
    const { currIndex: _currIndex, ...elsewhere } = progress ?? {}
    return { ...rest, correctCount: 0, correctQuestionIds: [], ...(progress && { progress: elsewhere }) }
  })
}
