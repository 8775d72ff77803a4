export { forceSignOut } from './forcedSignOut'
export { default as OneClickSignIn } from './OneClickSignIn.vue'
export { default as PasswordSignIn } from './PasswordSignIn.vue'
export { default as SmsSignIn } from './SmsSignIn.vue'
