/** The points of a book as the reader needs them: in pieces, in order, each place filled once and none left out. */
import { shallowRef } from 'vue'
import type { ListRows } from '@/common/listReply'
import type { KnowledgePoint } from './types'

interface Piece {
  offset: number
  limit: number
}
/** Gives a piece of the list, or without one all of it. */
export type LoadPoints = (piece?: Piece) => Promise<ListRows<KnowledgePoint>>

const PIECE = 3
/** So many points beyond the one that is read are kept ready */
const AHEAD = 7

export function pointList(load: LoadPoints) {
  /** Without a gap from the first on */
  const points = shallowRef<KnowledgePoint[]>([])
  const total = shallowRef(0)
  let asking: Promise<void> | undefined

  async function ask(piece?: Piece) {
    const { rows, total: all } = await load(piece)
    const held = piece ? points.value.slice(0, piece.offset) : []
    if (held.length + rows.length > points.value.length) points.value = [...held, ...rows]
    total.value = Math.max(all ?? 0, points.value.length)
  }
  /** One request at a time, so that every piece begins where the last one ended. */
  function fetch(whole: boolean): Promise<void> {
    asking = ask(whole ? undefined : { offset: points.value.length, limit: PIECE }).finally(() => {
      asking = undefined
    })
    return asking
  }

  return {
    points,
    total,

    /** Resolves once the point of this place is there. Far ahead the whole list is fetched, at once where it comes so. */
    async hold(place: number): Promise<void> {
      let whole = place >= points.value.length + PIECE
      while (place >= points.value.length) {
        if (asking) {
          await asking.catch(() => {}) // whoever asked tells of the failure; here it is tried again
          continue
        }
        const held = points.value.length
        await fetch(whole)
        whole = false
        if (points.value.length > held) continue
        if (place >= total.value) return // the list ends before it
        throw new Error(`no knowledge point at place ${place + 1}`)
      }
    },

    /** Fetches the next piece while the user reads. What fails is fetched when it is needed. */
    prepare(place: number): void {
      const wanted = Math.min(place + AHEAD, total.value - 1)
      if (wanted >= points.value.length && !asking) fetch(false).catch((error) => console.error('points', error))
    },
  }
}
