import { networkType } from '@/platform/device'
import { toast } from '@/platform/toast'

/** Whether the phone has a network at all; not whether the back end can be reached. */
export async function checkNetwork(): Promise<boolean> {
  try {
    return (await networkType()) !== 'none'
  } catch {
    return false
  }
}

/** Asked at the tap that needs the network; tells the user when there is none. */
export async function requireNetwork(refusal = '请检查网络后重试'): Promise<boolean> {
  const online = await checkNetwork()
  if (!online) toast(refusal)
  return online
}
