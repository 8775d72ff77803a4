export { default as ProfileTab } from './ProfileTab.vue'
