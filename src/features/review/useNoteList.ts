/** The list of the user's notes: the cloud's while there is a network, else the phone's. */
import { computed, ref } from 'vue'
import { readList } from '@/common/listReply'
import { usePaged } from '@/components/paged-list/usePaged'
import { onPage, usePageQuery } from '@/platform/page'
import { isQuiet, openPage } from '@/platform/pageStack'
import { getStorage, removeStorage, setStorage } from '@/platform/storage'
import { toast } from '@/platform/toast'
import { localNotes } from './localNotes'
import { askToRemove, deletedApart, findNotes, type Note, READ, type Removal, told } from './noteStore'
import { updateNote } from './notesApi'
import { routes } from './routes'

export function useNoteList() {
  const { contentsId } = usePageQuery()
  /** Of the rows shown */
  let store = localNotes
  let latest = 0
  const counts = ref<{ total_count?: number; today_count?: number }>()

  async function count() {
    counts.value = (await store.count()) ?? counts.value
  }
  const notes = usePaged<Note>({
    async load(wanted) {
      const folder = getStorage<number>('noteIndex') || undefined
      if (wanted.offset) return store.list(wanted, folder)
      latest += 1
      const turn = latest
      // the back end is asked only after a wait, by which this isn't known any more
      const options = { quiet: isQuiet() }
      const listed = await findNotes(async (from) => {
        const rows = await from.list(wanted, folder, options)
        // a phone without notes says nothing of those in the cloud
        return from.isCloud || readList(rows).rows.length ? rows : undefined
      })
      // an earlier reading may find the phone's notes after a later one has found the cloud's
      if (turn === latest) {
        store = listed.store
        // only now are those counted that had still to be sent
        count().catch((error) => console.error('note counters', error))
      }
      return listed.found ?? { rows: [], total: 0 }
    },
  })

  /** Those that are gone don't wait on the screen for the next reply. Where none comes anyway, nothing is asked for. */
  async function end(outcome: Removal, removed: Note[], success: string) {
    if (outcome !== 'gone') toast(told[outcome], { duration: READ })
    else if (success) toast(success, { icon: 'success' })
    if (outcome !== 'changed') for (const { id } of removed) notes.remove(id)
    select(false)
    await (outcome === 'later' ? count() : notes.refresh())
  }

  const delsFlag = ref(false)
  const checkList = ref<Note['id'][]>([])
  const seletedAll = computed(() => notes.rows.length > 0 && checkList.value.length === notes.rows.length)
  function select(on: boolean) {
    delsFlag.value = on
    checkList.value = []
  }
  // the folder page moves what is selected when it is opened
  onPage('hide', () => setStorage('checkList', checkList.value))
  onPage('enter', () => {
    select(false)
    deletedApart.ids.forEach(notes.remove)
  })
  onPage('unload', () => removeStorage('noteIndex'))

  return {
    notes,
    counts,
    delsFlag,
    checkList,
    seletedAll,
    select,

    selectAll() {
      checkList.value = seletedAll.value ? [] : notes.rows.map(({ id }) => id)
    },

    goInfo({ id, status }: Note) {
      openPage('/pages/exercise/exercise-note/exercise-info/exercise-info', { id, contentsId })
      if (status !== 1) return
      notes.patch(id, { status: 2 })
      updateNote(id, { status: 2 }).catch((error) => console.error('note', id, error))
    },
    goaddnote: () => openPage(routes.noteEditor, { contentsId }),

    async delNote() {
      const chosen = notes.rows.filter(({ id }) => checkList.value.includes(id))
      if (!chosen.length) return toast('无可删除内容哦')
      const from = store
      const outcome = await askToRemove(() => from.remove(chosen))
      if (outcome) await end(outcome, chosen, '删除成功')
    },

    async doClear() {
      if (!(await notes.settled())) return
      const [from, shown] = [store, notes.rows]
      if (!shown.length) return toast('没有可删除的数据')
      const question = { title: '提示', text: '清空后无法找回，确认清空？', yes: '立即清空' }
      const outcome = await askToRemove(() => from.clear(shown), question)
      if (outcome) await end(outcome, shown, from === localNotes ? '' : '清除成功')
    },
  }
}
