export { default as DatabaseTest } from './DatabaseTest.vue'
