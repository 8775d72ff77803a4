export { default as ExamRecords } from './ExamRecords.vue'
export { default as MyRanking } from './MyRanking.vue'
export { default as PastPapers } from './PastPapers.vue'
export { default as SampleReview } from './SampleReview.vue'
