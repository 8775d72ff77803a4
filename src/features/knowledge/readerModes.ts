/** What the reader reads: a book, an examination point, or one knowledge point. */
import { accepted } from '@/common/ajax'
import { readList } from '@/common/listReply'
import type { Query } from '@/platform/pageStack'
import { getPoint, getPointIds, getPoints } from './api'
import type { LoadPoints } from './pointList'
import type { KnowledgePoint } from './types'

interface Mode {
  /** The query key that names it */
  key: 'id' | 'point_id'
  load: (id: string) => LoadPoints
  /** The numbers of the grid */
  ids?: (id: string) => ReturnType<typeof getPointIds>
  /** The examination point whose place in the outline is told */
  outline?: (id: string, point?: KnowledgePoint) => number | string | undefined
  heading?: string
}

export const readerModes: Record<string, Mode> = {
  booktype: {
    key: 'id',
    load: (id) => async (piece) => readList(await getPoints({ point__book: id }, piece)),
    ids: (id) => getPointIds({ book_id: id }),
  },
  quetype: {
    key: 'id',
    // all at once; what the back end holds back comes in pieces
    load: (id) => async (piece) => readList(await getPoints({ point: id }, piece?.offset ? piece : undefined)),
    ids: (id) => getPointIds({ point_id: id }),
    outline: (id) => id,
    heading: '考试大纲',
  },
  collect: {
    key: 'point_id',
    load: (id) => async () => {
      const point = accepted(await getPoint(id))
      return { rows: [point], total: 1 }
    },
    outline: (_, point) => point?.point,
  },
}

/** The lines that come along until the back end has told them; a comma in a name has shifted them. */
export const linesOf = ({ content = '' }: Query): string[] => content.split(',').filter(Boolean)
