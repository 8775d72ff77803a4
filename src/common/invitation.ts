import { settings } from '@/settings'

/** What a user sends to friends; with the user's code the back end knows who has invited them. */
export const invitation = (code: string) => ({
  link: `${settings.apiHost}/shareCode${code ? `?code=${encodeURIComponent(code)}` : ''}`,
  title: '福利大派送分享赚佣金！',
  summary: '体验航运新模式、新机遇快快加入吧~',
})
