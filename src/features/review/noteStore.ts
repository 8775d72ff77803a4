/** The user's notes, wherever they are kept: the pages work on both stores alike. */

import type { CallOptions } from '@/common/ajax'
import { confirm, type Question } from '@/common/confirm'
import type { ListReply } from '@/common/listReply'
import { askOrRecall, checkNetwork } from '@/common/network'
import type { NoteText } from '@/common/noteTexts'
import { ofUser, userId } from '@/common/session'
import { type Outcome, succeed } from '@/common/submitOnce'
import type { Wanted } from '@/components/paged-list/usePaged'
import { goBack } from '@/platform/pageStack'
import { toast } from '@/platform/toast'
import { CHANGED, cloudNotes, NOTE_PATIENCE } from './cloudNotes'
import { localNotes, standIns } from './localNotes'

export interface Note extends NoteText {
  /** A number in the cloud, a text on the phone */
  id: number | string
  note_time: string
  question?: number | null
  question_get?: unknown
  imgs?: string | null
  /** 1: an AI supplement was asked for */
  note_type?: 0 | 1
  ai_content?: string | null
  /** Of the supplement: 0 not delivered, 1 delivered, 2 opened */
  status?: 0 | 1 | 2
}

/** What the user knows of a note */
export type Seen = Pick<Note, 'id' | 'note' | 'was'>

/**
 * `later`: gone from the phone, and from the cloud as soon as that can be reached. `changed`: some have got words elsewhere
 * that the user hasn't seen. They stay
 */
export type Removal = 'gone' | 'later' | 'changed'

export interface NoteStore {
  /** Its notes may have a picture and an AI supplement */
  isCloud: boolean
  list(wanted: Wanted, folder?: number, options?: CallOptions): Promise<ListReply<Note>>
  /** Undefined where the back end doesn't say */
  count(): Promise<{ total_count?: number; today_count?: number } | undefined>
  read(id: number | string): Promise<Note | undefined>
  /** Gives the words for what is done. Where it isn't, the user has been told, as with the others */
  save(note: Note, text: string): Promise<string | undefined>
  remove(notes: Seen[]): Promise<Removal | false>
  /** All of them. Where the cloud can't be asked what it has, those that are shown */
  clear(shown: Seen[]): Promise<Removal | false>
}

/** Guests have no notes in the cloud. */
export const worksInCloud = async () => userId() !== '' && (await checkNetwork())

/** While there is a network the phone's notes only stand in for the cloud's. */
export const phoneStore = async () => ((await worksInCloud()) ? standIns : localNotes)

const isLocalId = (id: number | string) => /^(note|old)_/.test(String(id))

/**
 * What the cloud's store finds, or else the phone's, with the store that it was found in. `find` gives nothing where a
 * store doesn't have it.
 */
export async function findNotes<Found>(
  find: (store: NoteStore) => Promise<Found | undefined>,
): Promise<{ store: NoteStore; found?: Found }> {
  const inCloud = async () => ({ store: cloudNotes, found: await find(cloudNotes) })
  const onPhone = async () => {
    const store = await phoneStore()
    const found = await find(store)
    return found && { store, found }
  }
  const answer = userId() === '' ? await onPhone() : await askOrRecall(inCloud, onPhone, NOTE_PATIENCE)
  return answer ?? { store: localNotes }
}

/** What the user is told of it */
export const told: Record<Removal, string> = {
  gone: '删除成功',
  later: '本机已删除，云端待网络恢复后删除',
  changed: CHANGED,
}
/** Milliseconds for more than one word */
export const READ = 2000

/** Asks first. Undefined where nothing has happened. */
export async function askToRemove(
  deed: () => Promise<Removal | false>,
  question: Question = { text: '确定删除吗?' },
): Promise<Removal | undefined> {
  const tried: { outcome?: Removal | false } = {}
  const run = async () => {
    tried.outcome = await deed()
    return tried.outcome !== false
  }
  return ((await confirm({ ...question, deletes: true, deed: run })) && tried.outcome) || undefined
}

/** Those that were deleted on pages of their own: the list below doesn't wait for a reply that says so */
export const deletedApart = ofUser(() => ({ ids: [] as Note['id'][] }))

/** From the page of one note, which then has nothing to show. What has been changed elsewhere is read again. */
export async function removeShown(store: NoteStore, note: Seen, readAgain: () => Promise<void>): Promise<Outcome> {
  const outcome = await askToRemove(() => store.remove([note]))
  if (!outcome) return false
  if (outcome === 'changed') {
    toast(CHANGED)
    await readAgain()
    return false
  }
  deletedApart.ids.push(note.id)
  return succeed(told[outcome], outcome === 'gone' ? 500 : READ, goBack)
}

/** A note that was listed earlier, wherever it is found now: the network may have come or gone since. */
export async function findNote(id: number | string): Promise<{ store: NoteStore; found?: Note }> {
  if (!isLocalId(id)) return findNotes((store) => store.read(id))
  const store = await phoneStore()
  return { store, found: await store.read(id) }
}
