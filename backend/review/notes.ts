/** The users' notes on questions, with their folders and with what the AI adds to them. */

import { explanations } from '../answering/explanations.ts'
import { ask } from '../assistant/exchanges.ts'
import type { SampleQuestions } from '../banks/questions.ts'
import { findPassages } from '../knowledge/passages.ts'
import type { Account } from '../shared/accounts.ts'
import { type Routes, refused, signedIn } from '../shared/server.ts'
import { stored } from '../shared/stored.ts'

/**
 * Keeps each account's notes, folders and pending AI supplements in one Own record, and offers the
 * routes that read and change them. Routes reach that record through ofUser, which first writes
 * the supplements that have fallen due into their notes, so no timer is needed: a text arrives
 * with the next request after its time. A note of type 1 without AI content is waiting; creating
 * one, or changing a note into one, goes through supplement, which asks the assistant before
 * anything is saved. Notes and folders draw their numbers from the same counter.
 */
interface Note {
  id: number
  question: number | null
  question_get: unknown
  note: string
  imgs: string | null
  note_type: number
  ai_content: string | null
  status: number
  note_time: string
  folder: number | null
}
/** On its way to the note */
interface Supplement {
  /**
   * The note object itself, not its number: the finished text is written straight into it. Changes
   * to a note must therefore alter the object in place, as the PUT route does.
   */
  note: Note
  text: string
  /**
   * Milliseconds since the epoch, to be compared with Date.now().
   */
  due: number
}
interface Folder {
  id: number
  name: string
}

/**
 * The arrays may be replaced as well as changed, so ask ofUser for the record again rather than
 * holding on to one of its lists.
 */
interface Own {
  notes: Note[]
  folders: Folder[]
  supplements: Supplement[]
}
const kept = stored('notes', () => new Map<Account, Own>())
const ids = stored('note ids', () => ({ last: 0 }))

/** How long the AI takes over a supplement */
const WRITING_TIME = 15_000

/** What is kept of this user, with the supplements that are there by now. */
function ofUser(account: Account): Own {
  const own = kept.get(account) ?? { notes: [], folders: [], supplements: [] }
  kept.set(account, own)
  // Delivery comes before the due entries are dropped below; the other way round their texts would
  // be lost.
  for (const { note, text } of own.supplements.filter(({ due }) => due <= Date.now()))
    if (isWaiting(note)) Object.assign(note, { ai_content: text, status: 1 })
  own.supplements = own.supplements.filter(({ due }) => due > Date.now())
  return own
}
/**
 * The Swedish locale writes year-month-day and then the time, so the first ten characters are the
 * date. The summary route relies on this.
 */
const timeText = () => new Date().toLocaleString('sv-SE')
const ok = (msg: string, data?: unknown) => ({ code: 0, msg, data })

/**
 * An empty string counts as no content, so clearing ai_content on a note of type 1 makes it wait
 * again.
 */
const isWaiting = ({ note_type, ai_content }: Pick<Note, 'note_type' | 'ai_content'>) => note_type === 1 && !ai_content

/**
 * Builds the text from passages that match the note. Where none match, the heading is followed by
 * advice to name the device, rule or operation and try again.
 */
function supplementOf(note: string): string {
  const passages = findPassages(note).map(({ title, text, source }) => `**${title}**\n${text}\n*${source}*`)
  const nothing = '题库和教材里没有找到与这条笔记直接相关的内容。写明设备、规则或操作的名称后，可以重新生成。'
  return ['### 知识点补充', ...(passages.length ? passages : [nothing])].join('\n\n')
}

export const notes = (questions: SampleQuestions): Routes => {
  /** Hands the note to the AI for a credit; gives the refusal where there is none left. */
  function supplement(account: Account, note: Note, written = note.note) {
    // A note on a known question gets the explanation of that question, if there is a function for
    // it; otherwise the passages found for the written words are used.
    const question = questions.find(note.question)
    const { jiangjie } = explanations
    const text = question && jiangjie ? jiangjie(question, []) : supplementOf(written)
    const reply = ask(account, { ask_type: '笔记', ask: written, question, answer: text, takesTime: true })
    // The text is ready already but held back for WRITING_TIME. Nothing is queued when the
    // assistant refuses.
    if (reply.code === 0) ofUser(account).supplements.push({ note, text, due: Date.now() + WRITING_TIME })
    return reply.code === 0 ? undefined : reply
  }

  return {
    // newest first, whatever order is asked for: the app asks for no other
    'GET /services/api/user_note/': signedIn(({ account, query }) => {
      const { id, question, folder, limit = 20, offset = 0 } = query
      // Filters that are not given let everything through. Folder is tested against undefined
      // because 0 is a meaningful value there.
      const found = ofUser(account).notes.filter(
        (note) =>
          (!id || note.id === Number(id)) &&
          (!question || note.question === Number(question)) &&
          // 0 is the place of the notes in no folder
          (folder === undefined || (note.folder ?? 0) === Number(folder)),
      )
      // The count is taken before the page is cut: with 45 matches, offset 40 and limit 20, it
      // says 45 and five notes are sent.
      return { count: found.length, results: found.slice(Number(offset), Number(offset) + Number(limit)) }
    }),

    'POST /services/api/user_note/': signedIn(({ account, body }) => {
      if (!String(body.note ?? '').trim()) return refused('请输入笔记内容', 99999)
      // A number is used up even if the supplement is refused below, so gaps may occur.
      ids.last += 1
      const question = questions.find(body.question)
      const added: Note = {
        id: ids.last,
        question: question?.id ?? null,
        // the banks lock their titles, the notes don't
        question_get: question
          ? { ...question.record, title: question.title, contents: { name: question.chapterName } }
          : {},
        note: String(body.note),
        imgs: body.imgs || null,
        note_type: body.note_type === 1 ? 1 : 0,
        ai_content: null,
        status: 0,
        note_time: timeText(),
        folder: null,
      }
      // Asked before the note is stored, so a refusal leaves no note behind.
      const refusal = isWaiting(added) && supplement(account, added)
      if (refusal) return refusal
      ofUser(account).notes.unshift(added)
      return ok('保存成功', added)
    }),

    'PUT /services/api/user_note/:id/': signedIn(({ account, params, body }) => {
      const found = ofUser(account).notes.find(({ id }) => id === Number(params.id))
      if (!found) return refused('笔记不存在', 99999)
      if ('note' in body && !String(body.note ?? '').trim()) return refused('请输入笔记内容', 99999)
      const changes: Partial<Note> = {}
      // Only these fields can be changed here; number, question and folder stay. Testing with "in"
      // lets a field be set to null on purpose.
      for (const field of ['note', 'imgs', 'note_type', 'ai_content', 'status', 'note_time'] as const) {
        if (field in body) Object.assign(changes, { [field]: body[field] })
      }
      const changed = { ...found, ...changes }
      // Only the step into waiting asks the AI, so saving a note that waits already asks for
      // nothing new. The new wording is passed separately because the note still holds the old
      // one, and a refusal must leave it so.
      const refusal = isWaiting(changed) && !isWaiting(found) && supplement(account, found, changed.note)
      if (refusal) return refusal
      return ok('保存成功', Object.assign(found, changes))
    }),

    'DELETE /services/api/user_note/:id/': signedIn(({ account, params, query }) => {
      // Hides the counter of the same name. The numbers are compared as text: "3,5" removes notes
      // 3 and 5, and an empty list removes none.
      const ids = params.id === 'bulk_delete' ? String(query.ids ?? '').split(',') : [params.id]
      const own = ofUser(account)
      own.notes = own.notes.filter(({ id }) => !ids.includes(String(id)))
      return ok('删除成功')
    }),

    'POST /services/api/clear_user_note/': signedIn(({ account }) => {
      // Folders stay, and so do pending supplements, whose notes are then in no list.
      ofUser(account).notes = []
      return ok('清空成功')
    }),

    'GET /services/api/get_user_note_summary/': signedIn(({ account }) => {
      const { notes } = ofUser(account)
      const today = timeText().slice(0, 10)
      const today_count = notes.filter(({ note_time }) => note_time.startsWith(today)).length
      return ok('操作成功', { total_count: notes.length, today_count })
    }),

    'GET /services/api/user_folder/': signedIn(({ account }) => {
      const { notes, folders } = ofUser(account)
      const countIn = (id: number) => notes.filter(({ folder }) => folder === id).length
      return {
        count: folders.length,
        results: folders.map((folder) => ({ ...folder, note_count: countIn(folder.id) })),
      }
    }),

    'POST /services/api/user_folder/': signedIn(({ account, body }) => {
      const name = String(body.name ?? '').trim()
      if (!name || name.length > 6) return refused('请输入1至6个字的文件夹名称', 99999)
      ids.last += 1
      ofUser(account).folders.push({ id: ids.last, name })
      return ok('创建成功')
    }),

    'PUT /services/api/user_folder/:id/': signedIn(({ account, params, body }) => {
      const folder = ofUser(account).folders.find(({ id }) => id === Number(params.id))
      if (!folder) return refused('文件夹不存在', 99999)
      folder.name = String(body.name)
      return ok('修改成功')
    }),

    'DELETE /services/api/user_folder/:id/': signedIn(({ account, params }) => {
      const own = ofUser(account)
      own.folders = own.folders.filter(({ id }) => id !== Number(params.id))
      // The notes outlive their folder and return to those without one.
      for (const note of own.notes) if (note.folder === Number(params.id)) note.folder = null
      return ok('删除成功')
    }),

    'POST /services/api/batch_move_to_user_folder/': signedIn(({ account, body }) => {
      const { notes, folders } = ofUser(account)
      // A number that is no folder of this user, such as 0, takes the notes out of their folders.
      const target = folders.find(({ id }) => id === Number(body.folder_id))?.id ?? null
      for (const note of notes) if (body.notes?.includes(note.id)) note.folder = target
      return ok('移动成功')
    }),
  }
}
