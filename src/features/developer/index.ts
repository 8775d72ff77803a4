export { default as DatabaseTest } from './DatabaseTest.vue'
export { default as FormParts } from './FormParts.vue'
