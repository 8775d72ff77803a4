import { openPage } from '@/platform/pageStack'

export const openSearch = (word?: string) =>
  openPage('/pages/home/search/search-results/search-results', { searchWord: word })
/** The search with its banners and hints. */
export const openSearchEntry = () => openPage('/pages/home/search/search')
