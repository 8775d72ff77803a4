/** Where the pages on companies lead to each other. */
import { openPage } from '@/platform/pageStack'

export const routes = {
  company: '/pages/home/visitInfo/visitInfo',
  contacts: '/pages/home/visitInfo/Contact-person/Contact-person',
  visitRules: '/pages/home/visit/visiting-instructions/visiting-instructions',
  visitSignUp: '/pages/home/visitInfo/information/information',
  fair: '/pages/home/meeting/meeting-info/meeting-info',
  fairSignUp: '/pages/home/visitInfo/information-school/information-school',
  publish: '/pages/home/Recruitment/recruitment-add/recruitment-add',
} as const

/** The tabs of a company's page. */
export const companyTabs = { facts: 0, evaluations: 1, posts: 2 }

/**
 * The page takes the tab as its number: `openCompany(7, 'posts')` opens it with `tabIndex: 2` and
 * `company: 7`, and without a second argument it starts at 0. A new tab needs its entry in
 * `companyTabs` first, since the type of `tab` comes from those keys.
 */
export const openCompany = (company: number, tab: keyof typeof companyTabs = 'facts') =>
  openPage(routes.company, { tabIndex: companyTabs[tab], company })
