export { default as FirstUseGuide } from './FirstUseGuide.vue'
export { default as HomeTab } from './HomeTab.vue'
export { default as NewVersion } from './NewVersion.vue'
export { getPublishedVersion, isNewer, sourceOf, type VersionInfo } from './versions'
