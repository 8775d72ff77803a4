/** The back end answers lists in several forms; everything above reads one. */
import { accepted } from './ajax'

export interface ListRows<Row> {
  rows: Row[]
  /** How many there are on the back end; not every list tells */
  total?: number
}

interface Part<Row> {
  rows?: Row[] | null
  results?: Row[] | null
  total?: number | string | null
  count?: number | string | null
}
export type ListReply<Row> =
  Row[] | (Part<Row> & { code?: number | string; msg?: string; data?: Row[] | Part<Row> | null })

/**
 * The rows of `{ rows, total }`, `{ results, count }` or a plain list, in the reply or in its `data`.
 * A refusal, and a reply without any list, are thrown: neither of them means that there are no rows.
 */
export function readList<Row>(reply: ListReply<Row>): ListRows<Row> {
  if (Array.isArray(reply)) return { rows: reply }
  accepted(reply)
  for (const part of [reply, reply.data]) {
    if (Array.isArray(part)) return { rows: part }
    const rows = part?.rows ?? part?.results
    const total = part?.total ?? part?.count ?? ''
    if (rows) return { rows, total: total === '' ? undefined : Number(total) }
  }
  throw new Error('a reply without a list')
}
