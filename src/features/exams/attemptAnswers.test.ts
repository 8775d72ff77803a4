import { expect, test, vi } from 'vitest'
import { openStorage } from '@/platform/storage'
import { classAnswers } from './api'
import { attemptAnswers, latestAnswer } from './attemptAnswers'

test('the least time left is the latest, in whichever order the answers come: no student gets time back', () => {
  const answer = (consumTime: number) => ({ questionId: consumTime, userExamId: 1, answer: 'A', score: 0, consumTime })
  expect(latestAnswer([900, 0, 600].map(answer))).toMatchObject({ consumTime: 0 })
  expect(latestAnswer([])).toBeUndefined()
  expect(latestAnswer([{ consumTime: '1000' }, { consumTime: '900' }])).toEqual({ consumTime: '900' })
  // quick answers share a second: the later one is where the student was
  expect(latestAnswer([answer(600), { ...answer(600), questionId: 7 }])).toMatchObject({ questionId: 7 })
})

test('a dead line costs no answer: it goes along with the hand-in, and that is made up for after the paper has closed', async () => {
  await openStorage('attempt')
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const replies: Record<string, object> = {
    create_teacher_test: { data: { id: 5 } },
    get_userexam_banks: { data: [{ id: 1 }] },
    // the first questions
    0: { data: [{ id: 1 }] },
    submit_answer: { data: { total_points: 100 } },
  }
  const taken: string[] = []
  let isBack = false
  vi.spyOn(globalThis, 'fetch').mockImplementation(async (request) => {
    const name = String(request instanceof Request ? request.url : request).match(/(\w+)\/?$/)?.[1] ?? ''
    if (name === 'save_answer' && !isBack) throw new Error('no network')
    taken.push(name)
    return Response.json({ code: 0, ...replies[name] })
  })
  const store = attemptAnswers({ real_id: '9' })
  await store.open()
  store.save({ id: 1, type: 1, rightkey: 'A' } as Parameters<typeof store.save>[0], 'A', 60)
  await classAnswers('9').flush()
  isBack = true
  expect(await store.handIn(50)).toMatchObject({ score: 100 })
  expect(taken.slice(-2)).toEqual(['save_answer', 'submit_answer'])

  // left without a network when the time was over, and opened again when the teacher had closed the paper
  store.keepTime?.(0)
  replies.create_teacher_test = { code: 500, msg: '不在考试时间内' }
  expect(await attemptAnswers({ real_id: '9' }).open()).toMatchObject({ result: { score: 100 } })

  // let in to another attempt, the student has all of its time
  store.keepTime?.(0)
  replies.create_teacher_test = { data: { id: 6 } }
  expect(await attemptAnswers({ real_id: '9' }).open()).toMatchObject({ left: 3600 })
})
