/** The banks as they are published: made once for each version, for all who ask for their contents. */
import { type Bank, ranks } from './catalogue.ts'
import { idsOf, makeBank, type Version } from './makeBank.ts'
import { packageOf } from './pictures.ts'
import { missingFile } from './readBank.ts'

const FIRST_PUBLISHED = '2025-06-16 09:30:00'

const versions = new Map<Bank, Version>()
const made = new Map<Bank, ReturnType<typeof makeBank>>()
const packages = new Map<string, Promise<Uint8Array>>()

interface Offer {
  bank: Bank
  rank: string
}

/** Every bank by each of its ids, with its rank */
const offers = new Map<string, Offer>()
for (const { name: rank, banks } of ranks) {
  for (const bank of banks) {
    const offer = { bank, rank }
    const missing = missingFile(Object.values(bank.parts).flat())
    if (missing) console.warn(`question bank ${rank} ${bank.name} left out: there is no ${missing}.txt`)
    else for (const id of idsOf(bank)) offers.set(String(id), offer)
  }
}
export const offerOf = (id: unknown) => offers.get(String(id))

export const versionOf = (bank: Bank) => versions.get(bank) ?? { number: 0, updateTime: FIRST_PUBLISHED }

export function contentOf({ bank, rank }: Offer, titleKey: string) {
  const content = made.get(bank) ?? makeBank(bank, rank, versionOf(bank), titleKey)
  made.set(bank, content)
  return content
}

/** By its own id: the one of its other part names no bank. */
export function contentWith(id: unknown, titleKey: string) {
  const offer = offerOf(id)
  return offer?.bank.id === Number(id) ? contentOf(offer, titleKey) : undefined
}
export const sectionsOf = (id: unknown, titleKey: string) =>
  contentWith(id, titleKey)?.contents.map(({ id, name, qnum }) => ({ id, name, qnum }))

export function publish(bank: Bank, updateTime: string): void {
  versions.set(bank, { number: versionOf(bank).number + 1, updateTime })
  made.delete(bank)
  for (const id of idsOf(bank)) packages.delete(`${id}.zip`)
}

/** A package with all pictures of a bank. */
export async function picturePackage(name: string, titleKey: string): Promise<Uint8Array | undefined> {
  const offer = offerOf(name.replace(/\.zip$/, ''))
  const pictures = offer && contentOf(offer, titleKey).packages.get(name)
  if (!pictures) return undefined
  const content = packages.get(name) ?? packageOf(pictures)
  packages.set(name, content)
  return content
}
