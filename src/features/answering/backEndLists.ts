/** Lists that the back end keeps: it hands out their ids at once and the questions by pages. */
import { accepted } from '@/common/ajax'
import { parseJson } from '@/common/json'
import { together } from '@/components/list-state/useRecord'
import { backEndLists, getSprintProgress } from './api'
import { idOf } from './lists'
import type { OpenedRun } from './openRun'
import { OPEN, RIGHT, WRONG } from './record'
import type { AnswerMap } from './types'

const PAGE = 30

export async function openBackEndList(name: keyof typeof backEndLists, bankId: string): Promise<OpenedRun> {
  const { getIds, getPage, remove } = backEndLists[name]
  const findIds = async () => accepted(await getIds(bankId)).data ?? []
  // the sprint practice goes on where it was left, with its answers
  const [ids, last] = await together(findIds(), name === 'chongci' ? getSprintProgress(bankId) : undefined)
  const progress = last?.data
  const answers = parseJson<AnswerMap>(progress?.answerData, {})
  const wrong = parseJson<AnswerMap>(progress?.errAnswer, {})
  // a finished run opens at its last question
  const start = Math.max(0, Math.min(Number(progress?.currIndex) || 0, ids.length - 1))

  async function load(place: number) {
    const { data } = accepted(await getPage(bankId, place - (place % PAGE)))
    return new Map(data?.map((question) => [idOf(question), question]))
  }
  const first = ids.length ? await load(start) : undefined
  const isOut = async (question: number) => !(await findIds()).some((id) => idOf({ id }) === idOf({ id: question }))
  return {
    questions: ids.map((id) => first?.get(idOf({ id }))),
    answers,
    slots: ids.map((id) => ({ id, status: id in wrong ? WRONG : id in answers ? RIGHT : OPEN })),
    start,
    load,
    remove: remove && ((question) => remove(question, () => isOut(question))),
  }
}
