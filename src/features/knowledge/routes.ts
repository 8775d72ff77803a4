/** The ways to the knowledge points and the articles on them. */
import { openPage } from '@/platform/pageStack'

export const routes = {
  outline: '/pages/home/knowledge/detail',
  point: '/pages/home/knowledge/point',
  article: '/pages/home/library/library-detail/library-detail',
} as const

/** The outline of the selected bank's examination. */
export const openOutline = () => openPage(routes.outline)
/** A point by itself, outside its book. */
export const openPoint = (point: number) => openPage(routes.point, { point_id: point, type: 'collect' })
export const openArticle = (article: number) => openPage(routes.article, { id: article })
