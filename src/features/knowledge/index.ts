export { default as PointRow } from './PointRow.vue'
export { plainTitle } from './plainTitle'
export type { KnowledgePoint } from './types'
