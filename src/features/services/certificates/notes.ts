/** What has to be known of a certificate service: fixed labels, and the texts that the back end has for them. */
import { parseJson, parseList } from '@/common/json'

const sections = [
  { title: '优惠活动', key: 'activity', labels: ['1元办证', '延迟赔付'] },
  {
    title: '办证须知',
    key: 'range',
    labels: ['适用范围', '办理要求', '所需材料', '出证时间', '取证方式', '办证咨询'],
  },
] as const

/** Texts that are missing leave their labels alone. */
export function notesOf(data: string | undefined) {
  const texts = parseJson<Partial<Record<string, unknown>>>(data, {})
  return sections.map(({ title, key, labels }) => {
    const given = parseList<string>(texts[key])
    return { title, rows: labels.map((label, at) => [label, given[at] ?? ''] as const) }
  })
}
