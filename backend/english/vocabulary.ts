/** The professional words of a rank, and what each user has done with them. */
import type { Account } from '../shared/accounts.ts'
import { type Routes, refused, signedIn } from '../shared/server.ts'
import { stored } from '../shared/stored.ts'
import { rankOf } from './englishRanks.ts'
import { type ShipWord, shipWords } from './shipWords.ts'
import { soundOf } from './sounds.ts'
import { wordPicture } from './wordPictures.ts'

/** So many words learnt make a day of study */
const A_DAYS_WORDS = 10

/** What a user has done with one word */
interface Mark {
  /** The day on which it was learnt */
  learnt?: string
  reviewed?: true
  hidden?: true
  collected?: true
  /** The last score, as JSON text */
  answer?: string
}

const marks = stored('vocabulary', () => new Map<string, Map<number, Mark>>())

const marksOf = ({ id }: Account) => {
  const own = marks.get(String(id)) ?? new Map<number, Mark>()
  marks.set(String(id), own)
  return own
}

const today = () => new Date().toLocaleDateString('sv-SE')

/** Which words a list holds, by what its reader has done with them. A hidden word stands in its own list only. */
const lists: Record<string, (mark: Mark) => boolean> = {
  all: ({ learnt, hidden }) => !learnt && !hidden,
  learn: ({ learnt, hidden }) => Boolean(learnt) && !hidden,
  hide: ({ hidden }) => Boolean(hidden),
  collect: ({ collected }) => Boolean(collected),
}

export function vocabulary(): Routes {
  const { all, ofDepartment } = shipWords()
  const find = (id: unknown) => all.find((word) => word.id === Number(id))

  const wordsOf = (account: Account) => {
    const rank = rankOf(account)
    return rank ? ofDepartment(rank.department) : all
  }
  const listOf = (account: Account, list: string) => {
    const own = marksOf(account)
    // what was collected for one rank is there for the next
    const words = list === 'collect' ? all : wordsOf(account)
    return words.filter(({ id }) => lists[list]?.(own.get(id) ?? {}))
  }
  const forUser = (account: Account, word: ShipWord) => ({
    ...word,
    src_tts: soundOf(word.name_en),
    answer: marksOf(account).get(word.id)?.answer ?? '',
  })
  const daysOf = (account: Account) => {
    const days = new Map<string, number>()
    for (const { learnt } of marksOf(account).values()) if (learnt) days.set(learnt, (days.get(learnt) ?? 0) + 1)
    return days
  }

  return {
    'POST /services/api/get_user_english_word_summary/': signedIn(({ account }) => {
      const count = (list: string) => listOf(account, list).length
      const days = daysOf(account)
      return {
        code: 0,
        data: {
          learn_count: count('learn'),
          left_count: count('all'),
          word_count: count('learn') + count('all'),
          hide_count: count('hide'),
          collect_count: count('collect'),
          today_learn_count: days.get(today()) ?? 0,
          day_count: days.size,
          total_learn_count: [...days.values()].reduce((sum, words) => sum + words, 0),
        },
      }
    }),

    'GET /services/api/study_plan/': signedIn(({ account }) => {
      const results = [...daysOf(account)]
        .filter(([, words]) => words >= A_DAYS_WORDS)
        .map(([plan_date, words]) => ({ plan_date, words }))
      return { count: results.length, results }
    }),

    // a search looks through everything, also what its user has learnt or hidden
    'POST /services/api/get_user_english_word_list/': signedIn(({ account, body }) => {
      const { action = 'all', name, limit = 10, offset = 0 } = body
      if (!(action in lists)) return refused('单词列表不存在', 99999)
      const wanted = String(name ?? '')
        .trim()
        .toLowerCase()
      const found = wanted
        ? all.filter(
            (word) => word.name_en.includes(wanted) || word.baidu.some(({ means }) => means.join().includes(wanted)),
          )
        : listOf(account, action)
      const results = found.slice(Number(offset), Number(offset) + Number(limit)).map((word) => forUser(account, word))
      return { code: 0, data: { count: found.length, results } }
    }),

    'GET /services/api/english_word/': signedIn(({ account, query }) => {
      const word = find(query.id)
      return { count: word ? 1 : 0, results: word ? [forUser(account, word)] : [] }
    }),

    'GET /services/api/user_english_word/': signedIn(({ account, query }) => {
      const mark = marksOf(account).get(Number(query.word))
      const results = mark ? [{ is_hide: mark.hidden ? 1 : 0, is_collect: mark.collected ? 1 : 0 }] : []
      return { count: results.length, results }
    }),

    'POST /services/api/modify_user_english_word/': signedIn(({ account, body }) => {
      const word = find(body.word_id)
      if (!word) return refused('单词不存在', 99999)
      const own = marksOf(account)
      const mark = own.get(word.id) ?? {}
      const on = Number(body.status) === 1 || undefined
      if (body.action === 'is_hide') mark.hidden = on
      else if (body.action === 'is_collect') mark.collected = on
      else if (body.action === 'is_learn') mark.learnt ??= today()
      else if (body.action === 'is_review') mark.reviewed = on
      else return refused('操作类型有误', 99999)
      if (body.answer) mark.answer = String(body.answer)
      own.set(word.id, mark)
      return { code: 0, data: { word: word.id, is_hide: mark.hidden ? 1 : 0, is_collect: mark.collected ? 1 : 0 } }
    }),

    // the review starts anew; what has been learnt, and on which day, stays
    'POST /services/api/clear_user_english_word/': signedIn(({ account, body }) => {
      if (body.action !== 'is_review') return refused('操作类型有误', 99999)
      for (const mark of marksOf(account).values()) {
        delete mark.reviewed
        delete mark.answer
      }
      return { code: 0, msg: '重置成功' }
    }),

    'GET /image-host/static/test-image/words/:name': ({ params: { name = '' } }) => {
      const word = find(name.replace('.svg', ''))
      return word?.img && wordPicture(word.name_en)
    },
  }
}

/** How many words the user has collected, and a way to let them all go. */
export const collectedWords = (account: Account) => {
  const own = [...marksOf(account).values()].filter(({ collected }) => collected)
  return {
    count: own.length,
    clear: () => {
      for (const mark of own) delete mark.collected
    },
  }
}
