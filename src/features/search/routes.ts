import { openPage } from '@/platform/pageStack'

export const openSearch = () => openPage('/pages/home/search/search-results/search-results')
/** The search with its banners and hints. */
export const openSearchEntry = () => openPage('/pages/home/search/search')
