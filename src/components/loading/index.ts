/** Loading animations, each a component of its own. */
import { h } from 'vue'
import Loading from './Loading.vue'

export const loading1 = () => h(Loading, { kind: 'turning' })
export const loading2 = () => h(Loading, { kind: 'pulsing' })
export const loading3 = () => h(Loading, { kind: 'bouncing' })
export const loading5 = () => h(Loading, { kind: 'growing' })
export const loading6 = () => h(Loading, { kind: 'fading' })
