/** The list of the user's notes: the cloud's while there is a network, else the phone's. */
import { computed, ref } from 'vue'
import { confirm } from '@/common/confirm'
import { readList } from '@/common/listReply'
import { usePaged } from '@/components/paged-list/usePaged'
import { onPage, usePageQuery } from '@/platform/page'
import { openPage } from '@/platform/pageStack'
import { getStorage, removeStorage, setStorage } from '@/platform/storage'
import { toast } from '@/platform/toast'
import { localNotes } from './localNotes'
import { findNotes, type Note, removeNotes } from './noteStore'
import { updateNote } from './notesApi'
import { routes } from './routes'

export function useNoteList() {
  const { contentsId } = usePageQuery()
  let store = localNotes
  const counts = ref<{ total_count?: number; today_count?: number }>()

  async function count() {
    counts.value = (await store.count()) ?? counts.value
  }
  const notes = usePaged<Note>({
    async load(wanted) {
      const folder = getStorage<number>('noteIndex') || undefined
      if (wanted.page !== 1) return store.list(wanted, folder)
      const listed = await findNotes(async (from) => {
        const rows = await from.list(wanted, folder)
        // a phone without notes says nothing of those in the cloud
        return from.isCloud || readList(rows).rows.length ? rows : undefined
      })
      store = listed.store
      // only now are those counted that had still to be sent
      count().catch((error) => console.error('note counters', error))
      return listed.found ?? { rows: [], total: 0 }
    },
    start: 'show',
  })

  const delsFlag = ref(false)
  const checkList = ref<Note['id'][]>([])
  const seletedAll = computed(() => notes.rows.length > 0 && checkList.value.length === notes.rows.length)
  function select(on: boolean) {
    delsFlag.value = on
    checkList.value = []
  }
  // the folder page moves what is selected when it is opened
  onPage('hide', () => setStorage('checkList', checkList.value))
  onPage('show', () => select(false))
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
      if (!checkList.value.length) return toast('无可删除内容哦')
      const outcome = await removeNotes(
        store,
        notes.rows.filter(({ id }) => checkList.value.includes(id)),
      )
      if (!outcome) return
      if (outcome === 'gone') toast('删除成功', { icon: 'success' })
      select(false)
      await notes.restart()
    },

    async doClear() {
      if (!(await notes.settled())) return
      if (!notes.rows.length) return toast('没有可删除的数据')
      const question = { title: '提示', text: '清空后无法找回，确认清空？', yes: '立即清空', deletes: true }
      if (!(await confirm({ ...question, deed: () => store.clear() }))) return
      if (store.isCloud) toast('清除成功', { icon: 'success' })
      await notes.restart()
    },
  }
}
