/** What the phone's share services can do. The app uses the one with the id "weixin". */
import { standIns } from '@/settings'

export interface SharedPage {
  link: string
  title: string
  summary: string
  /** Address of a small picture */
  picture: string
}

export interface ShareService {
  id: string
  /** Opens the chat with the customer service that a company has under its corp id and a link */
  openCustomerServiceChat(chat: { corpid: string; url: string }): Promise<void>
  /** Starts the released version of a mini-program at one of its pages */
  launchMiniProgram(program: { id: string; path: string }): Promise<void>
  /** Asks the phone's user to let the app know who they are; gives a code for the back end, good for one time */
  authorize(): Promise<string>
  /** Sends a page to a chat, or puts it on the user's timeline */
  sharePage(page: SharedPage, to: 'chat' | 'timeline'): Promise<void>
}

/** Empty where the phone has none, as in a browser. */
export async function shareServices(): Promise<ShareService[]> {
  return standIns ? [(await import('./stand-ins/wechat')).wechat] : []
}
