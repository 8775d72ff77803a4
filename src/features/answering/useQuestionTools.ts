/** What the user does with the current question besides answering it. */
import { tellFailure } from '@/common/ajax'
import { noMultipleClicks } from '@/common/clickGuards'
import { requireNetwork } from '@/common/network'
import { leaveAfter, useEnding } from '@/common/submitOnce'
import { toastSaved } from '@/common/toastSaved'
import { openBreakingRequest, openErrorReport, openNoteEditor } from '@/features/review/routes'
import { untilLeft } from '@/platform/pageStack'
import { toast } from '@/platform/toast'
import type { QuestionRecord } from '@/store'
import { prepareQuestion } from './prepareQuestion'
import type { CurrentQuestion } from './useCurrentQuestion'
import type { RunState } from './useRun'

export const OFFLINE = '离线模式下 该功能不可用'

/** Milliseconds: as long as the user needs to see which question has come up */
const DELETE_PAUSE = 500

/** What a note quotes of its question: the whole record would make an address of many thousand characters. */
function quoted(question: QuestionRecord) {
  const { id, type, title_img, option, rightkey, children } = question
  return { id, type, title: prepareQuestion(question).title, title_img, option, rightkey, children }
}

/** Both for a new note and for the one that is there. `bank` is the one whose notes it belongs to. */
export function openNote(question: QuestionRecord, { note, noteId }: CurrentQuestion['facts'], bank?: string): void {
  openNoteEditor({ question: quoted(question), noteId: note ? noteId : undefined, bank })
}

export async function reportError(id: number | undefined): Promise<void> {
  if (await requireNetwork(OFFLINE)) openErrorReport(id)
}

export function useQuestionTools(
  { current, questions, query, run, removeCurrent }: RunState,
  { facts, toggleHidden, toggleCollected }: CurrentQuestion,
  leave: () => void,
) {
  const end = useEnding()
  const taps = { noClick: true }
  let indeleting = false

  const toggler = (toggle: () => boolean, texts: { on: string; off: string; none: string }) => () =>
    noMultipleClicks.call(taps, () => {
      if (!current.value) toast(texts.none)
      else void toastSaved(toggle() ? texts.on : texts.off, { duration: 1000 })
    })

  async function handleDelete() {
    if (indeleting) return
    if (!current.value) return toast(run?.source ? '无内容删除哦' : '未找到目标题目')
    indeleting = true
    const left = untilLeft()
    const isRemoved = await removeCurrent().catch(tellFailure)
    const { length } = questions.value
    if (isRemoved) void toastSaved(length ? '删除成功' : '已全部删除', { duration: length ? 1000 : 1500 }, left)
    setTimeout(() => {
      indeleting = false
    }, DELETE_PAUSE)
    // by now another page may lie over this one, such as a note that is being written
    if (!length) void end(leaveAfter(DELETE_PAUSE, leave))
  }

  function goStgp() {
    const id = current.value?.id
    if (id !== undefined && !facts.breaking) openBreakingRequest(id)
  }

  return {
    yincang: toggler(toggleHidden, { on: '隐藏成功', off: '取消隐藏成功', none: '无隐藏内容哦' }),
    handleCollect: toggler(toggleCollected, { on: '收藏成功', off: '取消收藏成功', none: '无收藏内容哦' }),
    handleDelete,
    editNote: () => current.value && openNote(current.value, facts, query.id),
    doCorrect: () => reportError(current.value?.id),
    goStgp,
  }
}
