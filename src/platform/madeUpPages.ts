/** The page stack for unit tests, which make up pages of their own: the same functions, for any address. */
import type { HandOver, OpenOptions, QueryValues } from './pageStack'
import * as pageStack from './pageStack'

interface AnyAddress {
  openPage(route: string, query?: QueryValues, options?: OpenOptions): boolean
  redirectPage(route: string, query?: QueryValues, options?: HandOver): boolean
  relaunch(route: string, query?: QueryValues): boolean
  returnTo(route: string, query?: QueryValues): boolean
  switchTab(route: string): boolean
}

export const { openPage, redirectPage, relaunch, returnTo, switchTab }: AnyAddress = pageStack
