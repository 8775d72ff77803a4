import { parseList } from '@/common/json'
import type { TrainingClass } from './TrainingClass.vue'

/** A class as the back end sends it: its tags are JSON text, and one without a fee shows its deposit. */
export type TrainingClassRecord = Omit<TrainingClass, 'tags'> & { tags: string | null; price_vip?: number | string }

export const trainingClassOf = <Record extends TrainingClassRecord>(record: Record) => ({
  ...record,
  tags: parseList<string>(record.tags),
  price: Number(record.price) === 0 ? (record.price_vip ?? record.price) : record.price,
})
