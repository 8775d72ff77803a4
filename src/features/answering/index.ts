export { default as AnsweringScreen } from './AnsweringScreen.vue'
