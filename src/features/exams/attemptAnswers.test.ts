import { expect, test } from 'vitest'
import { latestAnswer } from './attemptAnswers'

test('the least time left is the latest, in whichever order the answers come: no student gets time back', () => {
  const answer = (consumTime: number) => ({ questionId: consumTime, userExamId: 1, answer: 'A', score: 0, consumTime })
  expect(latestAnswer([900, 0, 600].map(answer))).toMatchObject({ consumTime: 0 })
  expect(latestAnswer([])).toBeUndefined()
})
