/** The question banks: catalogue, download with pictures, updates, English word pack. */
import type { Account } from '../shared/accounts.ts'
import { Content, type Routes, refused, signedIn } from '../shared/server.ts'
import { stored } from '../shared/stored.ts'
import { type Bank, ranks } from './catalogue.ts'
import { idsOf, makeBank, type Version } from './make.ts'
import { packageOf, picture } from './pictures.ts'
import { missingFile } from './read.ts'
import { wordPack } from './words.ts'

const FIRST_PUBLISHED = '2025-06-16 09:30:00'

const timeText = (time: number) => new Date(time).toLocaleString('sv-SE', { timeZone: 'Asia/Shanghai' })

const relationsOf = (bank: Bank) => (idsOf(bank).length > 1 ? idsOf(bank) : [])

export function banks(env: Record<string, string>): Routes {
  const titleKey = env.VITE_TITLE_KEY ?? ''
  const versions = new Map<Bank, Version>()
  const made = new Map<Bank, ReturnType<typeof makeBank>>()
  const packages = new Map<string, Promise<Uint8Array>>()
  const lastUsed = stored('last used banks', () => new Map<Account, number>())

  /** Every bank by each of its ids, with its rank */
  const offers = new Map<string, { bank: Bank; rank: string }>()
  for (const { name: rank, banks } of ranks) {
    for (const bank of banks) {
      const offer = { bank, rank }
      const missing = missingFile(Object.values(bank.parts).flat())
      if (missing) console.warn(`question bank ${rank} ${bank.name} left out: there is no ${missing}.txt`)
      else for (const id of idsOf(bank)) offers.set(String(id), offer)
    }
  }

  const versionOf = (bank: Bank) => versions.get(bank) ?? { number: 0, updateTime: FIRST_PUBLISHED }

  function contentOf({ bank, rank }: { bank: Bank; rank: string }) {
    const content = made.get(bank) ?? makeBank(bank, rank, versionOf(bank), titleKey)
    made.set(bank, content)
    return content
  }

  const catalogue = () =>
    ranks.map(({ name, banks }) => ({
      name,
      contents_parent1: banks
        .filter(({ id }) => offers.has(String(id)))
        .map((bank) => ({
          id: bank.id,
          name: bank.name,
          sub_name: bank.subName,
          update_time: versionOf(bank).updateTime,
          relations: relationsOf(bank),
        })),
    }))

  return {
    'GET /revarad-api/question/official': () => ({ code: 200, data: { content: JSON.stringify(catalogue()) } }),

    'GET /revarad-api/home/getLastUse': signedIn(({ account }) => {
      const contentsId = lastUsed.get(account)
      return { code: 200, data: contentsId ? [{ contentsId }] : [] }
    }),

    'POST /services/api/function/get_subject_summary/': ({ body }) => {
      const offer = offers.get(String(body.contentsId))
      return offer ? { code: 0, data: contentOf(offer).summary } : refused('题库不存在')
    },

    'POST /services/api/function/get_question_bank/': ({ body, account }) => {
      const ids: unknown[] = Array.isArray(body.ids) ? body.ids : []
      const [offer, ...others] = new Set(ids.map((id) => offers.get(String(id))))
      if (!offer || others.length) return refused('题库不存在')
      if (account) lastUsed.set(account, offer.bank.id)
      return new Content('application/json', contentOf(offer).reply)
    },

    'POST /services/api/function/check_question_update/': ({ body }) => {
      if (!Array.isArray(body.ids)) return refused('缺少题库编号')
      const known = body.ids.flatMap((id: unknown) => {
        const bank = offers.get(String(id))?.bank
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

    // a package of pictures, or one picture alone
    'GET /image-host/static/test-image/:name': async ({ params: { name = '' } }) => {
      const offer = offers.get(name.replace(/\.zip$/, ''))
      const pictures = offer && contentOf(offer).packages.get(name)
      if (!pictures) {
        const content = await picture(name)
        return content && new Content('image/png', content)
      }
      const content = packages.get(name) ?? packageOf(pictures)
      packages.set(name, content)
      return new Content('application/zip', await content)
    },

    // Brings out a new version of a bank. Times are compared by the second: the reply waits for the next one, so that
    // every earlier download is older than the new version, and none that follows is.
    'POST /stand-ins/publish/:bank': async ({ params }) => {
      const offer = offers.get(params.bank ?? '')
      if (!offer) return refused('题库不存在')
      const time = (Math.floor(Date.now() / 1000) + 1) * 1000
      await new Promise((resolve) => setTimeout(resolve, time - Date.now() + 5))
      const { bank } = offer
      versions.set(bank, { number: versionOf(bank).number + 1, updateTime: timeText(time) })
      made.delete(bank)
      for (const id of idsOf(bank)) packages.delete(`${id}.zip`)
      return { code: 200, update_time: timeText(time), qnum: contentOf(offer).summary.contents.qnum }
    },
  }
}
