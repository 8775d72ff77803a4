/** What the seafarers' register has under an identity number, as the look-up shows it. */
import { parseJson } from '@/common/json'

type Entry = Partial<Record<string, string>>
export type CertificateContent = Partial<Record<string, Entry[]>>

export interface Kind {
  id: string
  name: string
  /** The field with the last day on which it is valid */
  until?: string
  authority?: string
}

export const kinds: Kind[] = [
  { id: '海船合格证', name: '海船合格证' },
  { id: '海船适任证', name: '海船适任证', until: '有效日期' },
  { id: '海员证', name: '海员证', until: '有效日期' },
  { id: '健康证书', name: '健康证', until: '截止日期', authority: '授权海事机关' },
]
const training: Kind = { id: '海船合格证项目', name: '海船培训项目', until: '有效日期' }

export interface Card {
  title: string
  dates: string
  authority: string
}

/** Nothing where the text can't be read. */
export function readContent(text: string | undefined): CertificateContent | undefined {
  const content = parseJson<CertificateContent | undefined>(text, undefined)
  return content && typeof content === 'object' && !Array.isArray(content) ? content : undefined
}

const entriesOf = (content: CertificateContent, { id }: Kind): Entry[] => {
  const entries = content[id]
  return Array.isArray(entries) ? entries : []
}

const validOf = (content: CertificateContent, kind: Kind, title: string): Card[] =>
  entriesOf(content, kind)
    .filter((entry) => entry.证书状态 === '有效')
    .map((entry) => ({
      title: entry[title] ?? '',
      dates: `${entry.签发日期 ?? ''}${kind.until ? `至${entry[kind.until] ?? ''}` : ''}`,
      authority: entry[kind.authority ?? '签发机关'] ?? '',
    }))

export const cardsOf = (content: CertificateContent, kind: Kind): Card[] => validOf(content, kind, '证书号码')

/** The items belong to the certificate of training, be it valid or not; nothing without one. */
export const trainingOf = (content: CertificateContent, kind: Kind): Card[] | undefined =>
  kind === kinds[0] && entriesOf(content, kind).length ? validOf(content, training, '培训项目名称') : undefined
