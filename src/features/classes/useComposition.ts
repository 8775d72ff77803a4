import { computed, reactive, watch } from 'vue'
import { accepted, attempt, tellFailure } from '@/common/ajax'
import { leaveAfter, useSubmitOnce, useToast } from '@/common/submitOnce'
import { useRecord } from '@/components/list-state/useRecord'
import { openPage } from '@/platform/pageStack'
import { whileSlow } from '@/platform/toast'
import { drawQuestions, getSummary } from './api'
import {
  cleanScore,
  digitsOf,
  drawOf,
  emptyRow,
  isDrawn,
  keyOf,
  kindOf,
  Method,
  type PaperPart,
  totalsOf,
  typeRows,
} from './paper'
import { changeDraft, type PaperDraft, rowsOf } from './paperDraft'

const rowKey = () => String(Date.now())

/** The rows of a paper, with their draws. All of it is kept in the draft, so that nothing is lost on the way back. */
export function useComposition(draft: PaperDraft) {
  const toast = useToast()
  const { bank } = draft
  const kind = kindOf(bank)
  const paper = reactive({
    paper_type: draft.paper_type,
    is_question_random: draft.is_question_random,
    is_option_random: draft.is_option_random,
    typeRows: draft.typeRows,
    chapterRows: draft.chapterRows.length ? draft.chapterRows : [emptyRow(rowKey())],
  })
  watch(paper, () => changeDraft(paper), { flush: 'sync' })

  const rows = computed(() => rowsOf({ ...draft, ...paper }))
  const totals = computed(() => totalsOf(rows.value))

  /** How many questions there are may have changed; what the teacher has typed stays. */
  const summary = useRecord(async () => ({ data: accepted(await getSummary(keyOf(bank))).data ?? {} }), {
    readOnce: false,
    take(counts) {
      const known = new Map(paper.typeRows.map((row) => [row.key, row]))
      paper.typeRows = typeRows(bank, counts).map((row) => ({ ...row, ...known.get(row.key), qnum: row.qnum }))
    },
  })

  function setCount(row: PaperPart, typed: string) {
    const digits = digitsOf(typed)
    const tooMany = Number(digits) > row.qnum
    if (tooMany) toast(`最多可选${row.qnum}题`)
    const count = tooMany ? String(row.qnum) : digits
    // questions drawn for another number would go out with the paper
    if (count !== row.selectNum) row.drawn = []
    row.selectNum = count
  }
  function setScore(row: PaperPart, typed: string) {
    row.fen = cleanScore(typed)
  }

  const running = new Map<string, Promise<void>>()

  /** Draws what the row asks for; once, however often it is asked. */
  function draw(row: PaperPart): Promise<void> {
    const wanted = drawOf(bank, row)
    const name = JSON.stringify([row.key, wanted])
    const work = async () => {
      const reply = await whileSlow(attempt(drawQuestions(wanted)))
      const now = rows.value.find(({ key }) => key === row.key)
      // meanwhile the row may have gone, or ask for something else
      if (!reply?.data || !now || JSON.stringify([now.key, drawOf(bank, now)]) !== name) return
      now.drawn = reply.data.map(({ id }) => id)
      toast('抽取成功')
    }
    const drawing = running.get(name) ?? work().finally(() => running.delete(name))
    running.set(name, drawing)
    return drawing
  }
  const lacks = (row: PaperPart) => Number(row.selectNum) > 0 && !isDrawn(row)
  const drawIfNeeded = (row: PaperPart) => lacks(row) && draw(row).catch(tellFailure)

  const { busy, submit: next } = useSubmitOnce(async () => {
    if (!totals.value.score) return false
    // where each student gets a paper of their own, the back end draws
    const open = paper.is_question_random ? [] : rows.value.filter(lacks)
    if (open.length) {
      toast('正在抽题，请稍后再试...')
      await Promise.all(open.map(draw))
      if (rows.value.some(lacks)) return false
    }
    return leaveAfter(0, () => openPage('/pages/classes/zjThird'))
  })

  return {
    bank,
    methods: kind?.methods ?? [],
    hasChapters: kind?.methods.includes(Method.byChapter),
    paper,
    rows,
    totals,
    summary,
    setCount,
    setScore,
    drawIfNeeded,
    busy,
    next,
    addRow: () => paper.chapterRows.push(emptyRow(rowKey())),
    removeRow(key: string) {
      paper.chapterRows = paper.chapterRows.filter((row) => row.key !== key)
    },
    changeRow(changed: PaperPart) {
      paper.chapterRows = paper.chapterRows.map((row) => (row.key === changed.key ? changed : row))
    },
  }
}
