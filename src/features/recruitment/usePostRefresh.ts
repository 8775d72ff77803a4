import { attempt } from '@/common/ajax'
import { isCompany } from '@/common/session'
import { useSubmitOnce } from '@/common/submitOnce'
import { toast } from '@/platform/toast'
import { refreshPost } from './api'
import { lastRefresh, noteRefresh, timeToWait, waitText } from './cooldown'

/** Moves a post to the top of the lists, unless that was done a short while ago. */
export function usePostRefresh() {
  const { submit } = useSubmitOnce(async (id: number) => {
    const left = timeToWait(lastRefresh(id), Date.now(), await isCompany())
    if (left) toast(waitText(left))
    else if (await attempt(refreshPost(id))) {
      noteRefresh(id, Date.now())
      toast('刷新成功', { icon: 'success' })
    }
    return false
  })
  return submit
}
