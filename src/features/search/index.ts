export { default as SearchEntry } from './SearchEntry.vue'
export { default as SearchPage } from './SearchPage.vue'
