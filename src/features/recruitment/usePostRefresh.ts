import { attempt } from '@/common/ajax'
import { isCompany } from '@/common/session'
import { useToast } from '@/common/submitOnce'
import { whileSlow } from '@/platform/toast'
import { refreshPost } from './api'
import { lastRefresh, noteRefresh, timeToWait, waitText } from './cooldown'

/** Moves a post to the top of the lists, unless that was done a short while ago. */
export function usePostRefresh() {
  const toast = useToast()
  // until it is known, a tap is decided by the longer wait
  let company = false
  isCompany().then((answer) => {
    company = answer
  })
  const running = new Set<number>()

  return async (id: number) => {
    if (running.has(id)) return
    const left = timeToWait(lastRefresh(id), Date.now(), company)
    if (left) return toast(waitText(left))
    running.add(id)
    if (await whileSlow(attempt(refreshPost(id)))) {
      noteRefresh(id, Date.now())
      toast('刷新成功', { icon: 'success' })
    }
    running.delete(id)
  }
}
