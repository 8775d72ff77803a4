export { default as RunSummary } from './RunSummary.vue'
