import { expect, test, vi } from 'vitest'
import { setToken } from '@/common/token'
import { openStorage, setStorage } from '@/platform/storage'
import { chapterAnswers } from './chapterAnswers'

test('an answer that waits for its run goes to no other user who signs in meanwhile', async () => {
  await openStorage('chapters')
  const signIn = (id: number) => {
    setToken(`of ${id}`)
    setStorage('user_id', id)
  }
  signIn(1)
  const asked: string[] = []
  vi.spyOn(window, 'fetch').mockImplementation(async (address) => {
    asked.push(String(address))
    if (String(address).includes('saveTestLog')) signIn(2)
    return new Response('{"code":200,"data":{"id":5}}')
  })
  const queue = chapterAnswers(7)
  const record = { questionId: 1, answer: 'A', score: 1, errNum: 0 as const, contentsId: 7, currIndex: 1 }
  queue.add({ record: { ...record, errAnswer: '{}', answerData: '{}' } })
  expect(await queue.flush()).toBe(false)
  expect(asked.some((address) => address.includes('save_answer'))).toBe(false)
  expect(queue.waiting).toHaveLength(1)
})
