/** The sprint practice: the back end keeps the list, the answers and the place, and hands out the questions by pages. */
import { parseJson } from '@/common/json'
import { getSprintIds, getSprintPage, getSprintProgress } from './api'
import type { OpenedRun } from './openRun'
import { OPEN, RIGHT, WRONG } from './record'
import type { AnswerMap } from './types'

const PAGE = 30

export async function openSprint(bankId: string): Promise<OpenedRun> {
  const [{ data: ids = [] }, { data: progress }] = await Promise.all([getSprintIds(bankId), getSprintProgress(bankId)])
  const answers = parseJson<AnswerMap>(progress?.answerData, {})
  const wrong = parseJson<AnswerMap>(progress?.errAnswer, {})
  // a finished run opens at its last question
  const start = Math.max(0, Math.min(Number(progress?.currIndex) || 0, ids.length - 1))

  const questions: OpenedRun['questions'] = ids.map(() => undefined)
  async function load(place: number) {
    const offset = place - (place % PAGE)
    const page = (await getSprintPage(bankId, offset)).data ?? []
    for (const [index, question] of page.slice(0, PAGE).entries()) {
      if (offset + index < questions.length) questions[offset + index] = question
    }
  }
  await load(start)
  return {
    questions,
    answers: { ...answers, ...wrong },
    slots: ids.map((id) => ({ id, status: id in wrong ? WRONG : id in answers ? RIGHT : OPEN })),
    start,
    load,
  }
}
