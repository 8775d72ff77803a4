/** The sprint practice: the back end keeps the list, the answers and the place, and hands out the questions by pages. */
import { getSprintIds, getSprintPage, getSprintProgress } from './api'
import type { OpenedRun } from './openRun'
import { OPEN, RIGHT, WRONG } from './record'
import type { AnswerMap } from './types'

const PAGE = 30

function parse(text: string | undefined): AnswerMap {
  try {
    return JSON.parse(text || '{}') ?? {}
  } catch {
    return {}
  }
}

export async function openSprint(bankId: string): Promise<OpenedRun> {
  const [{ data: ids = [] }, { data: progress }] = await Promise.all([getSprintIds(bankId), getSprintProgress(bankId)])
  const answers = parse(progress?.answerData)
  const wrong = parse(progress?.errAnswer)
  const reached = Number(progress?.currIndex) || 0

  const questions: OpenedRun['questions'] = ids.map(() => undefined)
  const run: OpenedRun = {
    questions,
    answers: { ...answers, ...wrong },
    statuses: ids.map((id) => (id in wrong ? WRONG : id in answers ? RIGHT : OPEN)),
    // a finished run opens at its last question
    start: Math.max(0, Math.min(reached, ids.length - 1)),
    async load(place) {
      const offset = place - (place % PAGE)
      const page = (await getSprintPage(bankId, offset)).data ?? []
      for (const [index, question] of page.slice(0, PAGE).entries()) {
        if (offset + index < questions.length) questions[offset + index] = question
      }
    },
  }
  await run.load?.(run.start)
  return run
}
