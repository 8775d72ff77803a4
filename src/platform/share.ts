/** The phone's own way to hand something on: it lists the apps that take it. */
import { packaged } from '@/settings'
import type { SharedPage } from './wechat'

/** False where the phone has no such list. The user may close it without a choice: that is no failure. */
export async function shareByPhone({ title, summary, link }: SharedPage): Promise<boolean> {
  const page = { title, text: `${title}\n${summary}`, url: link }
  const closed = (error: unknown) => console.log('not shared', error)
  if (packaged) await (await import('@capacitor/share')).Share.share(page).catch(closed)
  else if ('share' in navigator) await navigator.share(page).catch(closed)
  else return false
  return true
}
