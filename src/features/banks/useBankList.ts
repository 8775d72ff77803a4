/** The banks on the phone, as their page shows them: progress, what the back end has changed, and the user's choice. */
import { computed, ref, shallowRef, watch } from 'vue'
import { done } from '@/common/ajax'
import { checkNetwork } from '@/common/network'
import { leaveAfter, type Outcome, useSubmitOnce, useToast } from '@/common/submitOnce'
import { toastSaved } from '@/common/toastSaved'
import { showModal } from '@/platform/modal'
import { onPage, usePageQuery } from '@/platform/page'
import { openPage, switchTab } from '@/platform/pageStack'
import { whileLoading } from '@/platform/toast'
import { homeRoute } from '@/routes'
import { checkUpdates } from './api'
import {
  countProgress,
  describeBank,
  findBank,
  forgetSelectedBank,
  getSavedBanks,
  getSelectedBank,
  isSelected,
  MOST_BANKS,
  offerLostBanks,
  selectBank,
} from './bankList'
import { isOutdated } from './catalogue'
import { deleteBank } from './deleteBank'
import { installJob } from './installBank'
import type { BankRecord } from './types'

/**
 * Keeps three things apart: `saved` is the stored list, `changes` the back end's last answer,
 * `marked` the user's choice. `banks` is derived from the first two, so either may arrive later
 * and the cards follow. Choosing a card changes `marked` alone; `queSelecet` makes it the current
 * bank.
 */
export function useBankList() {
  const toast = useToast()
  const { id } = usePageQuery()
  const saved = shallowRef<BankRecord[]>([])
  const changes = shallowRef<Record<string, { update_time?: string }>>({})
  const banks = computed(() =>
    saved.value.map((bank) => ({
      ...describeBank(bank),
      isUpdated: isOutdated(changes.value[bank.contentsId]?.update_time, bank),
    })),
  )
  /** The `contentsId` of the card that the user has chosen */
  const marked = ref('')

  // Puts the mark back on the current bank, and so drops a choice that was never confirmed.
  function restoreMark() {
    const current = getSelectedBank()
    marked.value = findBank(current?.contentsId ?? '')?.contentsId ?? ''
    // The current bank is no longer among the saved ones. With an empty list the selection is left
    // alone.
    if (current && !marked.value && saved.value.length) forgetSelectedBank()
  }

  // Offline, or when the reply is not a good one, the earlier `changes` stay and the cards keep
  // what they showed.
  async function getUpdate() {
    if (!saved.value.length || !(await checkNetwork())) return
    const reply = await checkUpdates(saved.value.map(({ contentsId }) => Number(contentsId)))
    if (done(reply)) changes.value = reply.data ?? {}
  }

  // Shows the stored list at once and waits for neither of the two checks; a failure of either is
  // only logged.
  function readBanks() {
    countProgress()
    saved.value = getSavedBanks()
    offerLostBanks().then(
      () => {
        saved.value = getSavedBanks()
      },
      (error) => console.error('banks not checked', error),
    )
    getUpdate().catch((error) => console.error('update check', error))
  }

  // Undefined until the first entry, so that banks already there do not count as new.
  let seen: string[] | undefined

  /** What has been downloaded since the user was here is what they came back for. */
  function markNew() {
    const ids = saved.value.map(({ contentsId }) => contentsId)
    // If `seen` holds 21 and the list now reads 21, 22, 23, the mark goes to 23, the last new one.
    // With nothing new it stays where it was.
    marked.value = ids.findLast((id) => seen && !seen.includes(id)) ?? marked.value
    seen = ids
  }

  onPage('show', readBanks)
  // The order matters: `restoreMark` sets the mark anew, and would undo what `markNew` has chosen
  // if it ran second.
  onPage('enter', () => {
    restoreMark()
    markNew()
  })
  // a download may end after its popup was closed, or have begun on another page
  watch(
    () => installJob.downloadFlag,
    (flag) => flag === 'complete' && readBanks(),
  )

  // False means that no switch took place and the user stays on the page.
  const { submit: queSelecet } = useSubmitOnce(async () => {
    const bank = findBank(marked.value)
    if (!marked.value) toast('请先选择要切换的题库')
    else if (isSelected(marked.value)) toast('该题库已经是当前选中状态')
    else if (bank) return select(bank)
    return false
  })

  async function select(bank: BankRecord): Promise<Outcome> {
    try {
      await whileLoading('正在切换题库...', () => selectBank(bank, () => toast('选择成功', { icon: 'success' })))
    } catch (error) {
      console.error('bank not selected', error)
      toast('选择题库失败')
      // The list is read again, so that the cards match what is stored after the failed switch.
      saved.value = getSavedBanks()
      return false
    }
    return leaveAfter(300, () => switchTab(homeRoute))
  }

  // Nothing is removed before the user confirms; cancelling leaves bank and list untouched.
  async function deletePaperAndData(bank: BankRecord) {
    if (!bank.contentsId) {
      toast('题库ID无效')
      return
    }
    const content = '此操作将删除该题库及所有答题记录、收藏和错题，不可恢复'
    if (!(await showModal({ title: '确认删除', content, confirm: '删除', deletes: true }))) return
    await whileLoading('删除中...', async (left) => {
      try {
        await deleteBank(bank)
        await toastSaved('题库已彻底删除', { icon: 'success' }, left)
      } catch (error) {
        console.error('bank not deleted', error)
        // An error without a message, or a thrown value that is no `Error`, is shown as "未知错误".
        toast(`删除失败：${(error instanceof Error && error.message) || '未知错误'}`)
      }
    })
    // Runs after a failure too, since the deletion may have stopped halfway.
    saved.value = getSavedBanks()
  }

  // The limit is checked before the catalogue opens, against the list last read; `id` is handed on
  // from this page's own query.
  function tkdone() {
    if (saved.value.length >= MOST_BANKS) toast('只能下载十套题库哦~')
    else openPage('/pages/exercise/select-exercise', { id })
  }

  /** Chosen on this page only: the app still works on another bank, or on none */
  const unconfirmed = computed(() =>
    banks.value.find(({ contentsId }) => contentsId === marked.value && !isSelected(contentsId)),
  )

  return { banks, marked, unconfirmed, queSelecet, deletePaperAndData, tkdone }
}
