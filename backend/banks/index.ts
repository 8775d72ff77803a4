/** The question banks: catalogue, download with pictures, updates, English word pack. */
import { contentsOfTeachers } from '../classes/teacherBanks.ts'
import { courseNodes, courseSections } from '../english/improvement.ts'
import { englishSections } from '../english/practice.ts'
import type { Account } from '../shared/accounts.ts'
import { Content, type Routes, refused, signedIn } from '../shared/server.ts'
import { stored } from '../shared/stored.ts'
import { type Bank, ranks } from './catalogue.ts'
import { idsOf } from './makeBank.ts'
import { practice } from './practiceRecords.ts'
import { contentOf, offerOf, publish, sectionsOf, versionOf } from './published.ts'
import { questionMedia } from './questionMedia.ts'
import { sampleQuestions } from './questions.ts'
import { wordPack } from './wordPack.ts'

/**
 * The Swedish locale writes `2025-06-16 09:30:00`, the form of the first published time, so that
 * times also sort as text.
 */
const timeText = (time: number) => new Date(time).toLocaleString('sv-SE', { timeZone: 'Asia/Shanghai' })

/**
 * Only a bank of two parts names its ids, its own among them: bank 13 gives [12, 13], bank 11 an
 * empty list.
 */
const relationsOf = (bank: Bank) => (idsOf(bank).length > 1 ? idsOf(bank) : [])

export function banks(env: Record<string, string>): Routes[] {
  // One key has to serve all routes: a made bank is kept by bank alone, so whichever route asks
  // first settles the key its contents are made with.
  const titleKey = env.VITE_TITLE_KEY ?? ''
  const teacherContents = contentsOfTeachers(sampleQuestions(titleKey))
  const lastUsed = stored('last used banks', () => new Map<Account, number>())

  // Built anew for each request, since publishing changes the update times. Banks left out for a
  // missing text file have no offer and drop out here, while their rank stays.
  const catalogue = () =>
    ranks.map(({ name, banks }) => ({
      name,
      contents_parent1: banks
        .filter(({ id }) => offerOf(id))
        .map((bank) => ({
          id: bank.id,
          name: bank.name,
          sub_name: bank.subName,
          update_time: versionOf(bank).updateTime,
          relations: relationsOf(bank),
        })),
    }))

  const routes: Routes = {
    'GET /revarad-api/question/official': () => ({ code: 200, data: { content: JSON.stringify(catalogue()) } }),

    'GET /revarad-api/home/getLastUse': signedIn(({ account }) => {
      const contentsId = lastUsed.get(account)
      return { code: 200, data: contentsId ? [{ contentsId }] : [] }
    }),

    // the English courses have sections of their own, and those that teachers use as well
    'POST /services/api/section_list/': ({ account, body: { content_id: id } }) => {
      // The first source that knows the id answers. The last one takes a bank's own id only: 13
      // has sections, its other part 12 is refused.
      const data = courseSections(id, account) ?? englishSections(id, account) ?? sectionsOf(id, titleKey)
      return data ? { code: 0, data } : refused('题库不存在')
    },
    'GET /services/api/contentsmodel/': (call) => {
      const results = courseNodes(call)
      return results.length ? { count: results.length, results } : teacherContents(call)
    },

    'POST /services/api/function/get_subject_summary/': ({ body }) => {
      // Either id of a two-part bank will do here; the question count in the summary is that of
      // its own part.
      const offer = offerOf(body.contentsId)
      return offer ? { code: 0, data: contentOf(offer, titleKey).summary } : refused('题库不存在')
    },

    'POST /services/api/function/get_question_bank/': ({ body, account }) => {
      const ids: unknown[] = Array.isArray(body.ids) ? body.ids : []
      // Both ids of a bank lead to the same offer object, so the set shrinks [12, 13] to one. Ids
      // of two banks leave a second entry, as does an unknown id beside a known one, and the
      // request is refused.
      const [offer, ...others] = new Set(ids.map(offerOf))
      if (!offer || others.length) return refused('题库不存在')
      if (account) lastUsed.set(account, offer.bank.id)
      // The reply is JSON text already and goes out as it is.
      return new Content('application/json', contentOf(offer, titleKey).reply)
    },

    'POST /services/api/function/check_question_update/': ({ body }) => {
      if (!Array.isArray(body.ids)) return refused('缺少题库编号')
      // Unknown ids are left out of the answer instead of failing it.
      const known = body.ids.flatMap((id: unknown) => {
        const bank = offerOf(id)?.bank
        return bank ? [[id, { update_time: versionOf(bank).updateTime, relations: relationsOf(bank) }]] : []
      })
      return { code: 0, data: Object.fromEntries(known) }
    },

    'POST /services/api/function/get_english_library/': () => ({
      code: 0,
      data: Array.from(wordPack(), ([word, translation]) => ({
        word,
        trans: JSON.stringify({ trans_result: [translation] }),
      })),
    }),

    // Brings out a new version of a bank. Times are compared by the second: the reply waits for the next one, so that
    // every earlier download is older than the new version, and none that follows is.
    'POST /stand-ins/publish/:bank': async ({ params }) => {
      const offer = offerOf(params.bank)
      if (!offer) return refused('题库不存在')
      // The start of the next full second: at 10:00:00.400 this is 10:00:01.000, and the wait
      // below takes 605 ms.
      const time = (Math.floor(Date.now() / 1000) + 1) * 1000
      await new Promise((resolve) => setTimeout(resolve, time - Date.now() + 5))
      // Must come before contentOf, which would otherwise still give the kept contents of the
      // previous version and their question count.
      publish(offer.bank, timeText(time))
      return { code: 200, update_time: timeText(time), qnum: contentOf(offer, titleKey).summary.contents.qnum }
    },
  }
  return [routes, practice(), questionMedia(titleKey)]
}
