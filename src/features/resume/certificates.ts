/** What the seafarers' register has on record for one identity number. */
import { parseJson } from '@/common/json'

type Entry = Partial<Record<string, string>>
export type CertificateContent = Partial<Record<string, Entry[]>>

export interface CertificateCard {
  label: string
  number: string
  issued: string
  /** Empty for what never expires */
  expires: string
}

const TRAINING = '海船合格证'
const TRAINING_ITEMS = '海船合格证项目'

/** The kinds in the order in which they are shown; of most only the valid ones are. */
const kinds: { kind: string; label: (entry: Entry) => string; all?: true }[] = [
  { kind: '健康证书', label: () => '健康证' },
  { kind: TRAINING, label: () => TRAINING },
  { kind: TRAINING_ITEMS, label: (entry) => entry.培训项目名称 ?? '', all: true },
  { kind: '海船适任证', label: () => '海船适任证' },
  { kind: '海员证', label: () => '海员证' },
]

const listOf = (content: CertificateContent, kind: string): Entry[] => {
  const entries = content[kind]
  return Array.isArray(entries) ? entries : []
}

/** Nothing where the text holds no certificates. The items of a training certificate carry its number. */
export function readContent(text: string | undefined): CertificateContent | undefined {
  const content = parseJson<CertificateContent>(text, {})
  if (typeof content !== 'object' || Array.isArray(content) || !Object.keys(content).length) return undefined
  const number = listOf(content, TRAINING)[0]?.证书号码
  if (!number) return content
  const items = listOf(content, TRAINING_ITEMS).map((entry) => ({ ...entry, 证书号码: number }))
  return items.length ? { ...content, [TRAINING_ITEMS]: items } : content
}

export const cardsOf = (content: CertificateContent): CertificateCard[] =>
  kinds.flatMap(({ kind, label, all }) =>
    listOf(content, kind)
      .filter((entry) => all || entry.证书状态 === '有效')
      .map((entry) => ({
        label: label(entry),
        number: entry.证书号码 ?? '',
        issued: entry.签发日期 ?? '',
        expires: entry.截止日期 ?? '',
      })),
  )
