export { default as PostDetail } from './PostDetail.vue'
export { default as PostEditor } from './PostEditor.vue'
export { BOUNTY } from './posts'
export { default as Square } from './Square.vue'
