export { default as MistakesHub } from './hub/MistakesHub.vue'
export { default as RunSummary } from './RunSummary.vue'
