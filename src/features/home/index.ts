export { default as FirstUseGuide } from './FirstUseGuide.vue'
export { default as HomeTab } from './HomeTab.vue'
