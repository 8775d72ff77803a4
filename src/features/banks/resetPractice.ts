import { paperStorage } from '@/common/paperStorage'

interface PracticeRecord {
  answers?: unknown
  errorAnswer?: unknown
  correctCount?: number
  correctQuestionIds?: string[]
  progress?: { currIndex?: number }
}

/** Begins the sequential practice anew. The wrong answers of all lists, marks, collections and notes stay. */
export function resetPractice(contentsId: string): void {
  const storage = new paperStorage(contentsId)
  const record = storage.getItem<PracticeRecord>('offlineExamData')
  if (!record) return
  const { answers: _answers, errorAnswer: _errorAnswer, progress, ...rest } = record
  const { currIndex: _currIndex, ...elsewhere } = progress ?? {}
  storage.setItem('offlineExamData', {
    ...rest,
    correctCount: 0,
    correctQuestionIds: [],
    ...(progress && { progress: elsewhere }),
  })
}
