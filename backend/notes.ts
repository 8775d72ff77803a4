/** The users' notes on questions. */
import type { Account } from './accounts.ts'
import { type Routes, refused, signedIn } from './server.ts'

/**
 * Keeps each account's notes in memory and lets its owner list, add, change and delete them. The
 * handlers work on the list stored under the calling account, so another account's note id finds
 * nothing there. New notes go to the front of that list, and the listing relies on this for its
 * order, as it never sorts.
 */
interface Note {
  id: number
  question: number | null
  note: string
  imgs: string | null
  note_type: number
  note_time: string
}

const kept = new Map<Account, Note[]>()
/**
 * Counted over all accounts together and raised before use, so the first note gets 1 and no two
 * notes share an id.
 */
let lastId = 0

const timeText = () => new Date().toLocaleString('sv-SE')

export const notes = (): Routes => ({
  // newest first, whatever order is asked for: the app asks for no other
  'GET /services/api/user_note/': signedIn(({ account, query }) => {
    const { id, question, limit = 20, offset = 0 } = query
    // An id or question that was left out filters nothing. The count is taken before paging: with
    // 45 matches, offset 40 and limit 20 return 5 notes and a count of 45.
    const found = (kept.get(account) ?? []).filter(
      (note) => (!id || note.id === Number(id)) && (!question || note.question === Number(question)),
    )
    return { count: found.length, results: found.slice(Number(offset), Number(offset) + Number(limit)) }
  }),

  'POST /services/api/user_note/': signedIn(({ account, body }) => {
    if (!String(body.note ?? '').trim()) return refused('请输入笔记内容', 99999)
    lastId += 1
    const { note, question, imgs = null, note_type = 0 } = body
    const added = {
      id: lastId,
      question: question ? Number(question) : null,
      note,
      imgs,
      note_type,
      note_time: timeText(),
    }
    kept.set(account, [added, ...(kept.get(account) ?? [])])
    return { code: 0, msg: '保存成功', data: added }
  }),

  'PUT /services/api/user_note/:id/': signedIn(({ account, params, body }) => {
    const found = kept.get(account)?.find(({ id }) => id === Number(params.id))
    if (!found) return refused('笔记不存在', 99999)
    // Defaults replace only undefined, so a field left out keeps its old value while imgs sent as
    // null clears the pictures.
    const { note = found.note, imgs = found.imgs, note_type = found.note_type } = body
    Object.assign(found, { note, imgs, note_type })
    return { code: 0, msg: '保存成功', data: found }
  }),

  'DELETE /services/api/user_note/:id/': signedIn(({ account, params }) => {
    kept.set(account, kept.get(account)?.filter(({ id }) => id !== Number(params.id)) ?? [])
    return { code: 0, msg: '删除成功' }
  }),
})
