/** What has been paid for is offered nowhere any more, whichever page is open by then and whichever run of the app paid. */
import type { Purchase } from '@/common/unsettledOrders'
import { getStorage, removeStorage } from '@/platform/storage'

export async function withdrawOffers({ text, cart }: Purchase): Promise<void> {
  // a question that was written since stays
  if (text && text === JSON.stringify(getStorage('addTitle'))) removeStorage('addTitle')
  if (cart?.length) (await import('@/features/shop/boughtGoods')).boughtGoods().add(cart)
}
