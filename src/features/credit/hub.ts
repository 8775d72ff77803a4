/** The ways on from the credit hub. */

import type { Component } from 'vue'
import { overviewRoute } from '@/features/resume/routes'
import type { Route } from '@/platform/pageStack'
import IconPanel from '~icons/ph/address-book-duotone'
import IconReturn from '~icons/ph/arrow-u-up-left-duotone'
import IconBriefcase from '~icons/ph/briefcase-duotone'
import IconTalk from '~icons/ph/chats-duotone'
import IconSeniority from '~icons/ph/compass-duotone'
import IconResume from '~icons/ph/file-text-duotone'
import IconCard from '~icons/ph/identification-card-duotone'
import IconFind from '~icons/ph/magnifying-glass-duotone'
import IconLetter from '~icons/ph/signature-duotone'
import IconStar from '~icons/ph/star-duotone'
import IconWish from '~icons/ph/target-duotone'
import { routes as crews } from './crews/routes'
import { routes } from './routes'

export interface Tile {
  text: string
  icon: Component
  route: Route
}

export const onboarding: Tile = {
  text: '信用认证',
  icon: IconCard,
  route: crews.onboarding,
}
export const wish: Tile = { text: '求职意向', icon: IconWish, route: routes.wish }
export const ownProfile: Tile = {
  text: '我的信用档案',
  icon: IconPanel,
  route: '/pages/home/Credit-crew/CreditCrew-info/CreditCrew-info',
}

export const tiles: Tile[] = [
  onboarding,
  { text: '我的简历', icon: IconResume, route: overviewRoute },
  wish,
  { text: '海上资历', icon: IconSeniority, route: routes.seniority },
  { text: '信用承诺书', icon: IconLetter, route: crews.letter },
  ownProfile,
  { text: '我的回流', icon: IconReturn, route: '/pages/home/creditEquity/my-reflux/my-reflux' },
  { text: '我的收藏', icon: IconStar, route: '/pages/home/creditEquity/company-collections/company-collections' },
  { text: '就业服务', icon: IconBriefcase, route: '/pages/home/creditEquity/hjwcbd/hjwcbd' },
  { text: '英文面试', icon: IconTalk, route: '/pages/home/creditEquity/hjwcbd/english-interview/english-interview' },
]
export const forCompanies: Tile[] = [{ text: '找船员', icon: IconFind, route: '/pages/home/Credit-crew/Credit-crew' }]
