export { default as ListenDeck } from './ListenDeck.vue'
export { default as TalkDeck } from './TalkDeck.vue'
