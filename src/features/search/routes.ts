import { openPage } from '@/platform/pageStack'

export const openSearch = () => openPage('/pages/home/search/search-results/search-results')
