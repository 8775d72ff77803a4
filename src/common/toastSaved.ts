import { untilLeft } from '@/platform/pageStack'
import { saved } from '@/platform/storage'
import { type ToastOptions, toast } from '@/platform/toast'

/**
 * Says that something on the phone is done, once the phone has kept it. Where it can't, nothing is said: a notice
 * stands on the screen as long as that lasts. `left` is taken before whatever the caller has waited for. What the back
 * end has confirmed needs only `toast` or `succeed`.
 */
export async function toastSaved(text: string, options?: ToastOptions, left = untilLeft()): Promise<boolean> {
  const kept = await saved()
  if (kept && !left.aborted) toast(text, options)
  return kept
}
