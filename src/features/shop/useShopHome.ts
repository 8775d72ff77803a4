import { computed, onScopeDispose, ref, watch } from 'vue'
import { done } from '@/common/ajax'
import { requireSignIn, userId } from '@/common/session'
import { useToast } from '@/common/submitOnce'
import { onPurchase } from '@/common/unsettledOrders'
import { usePaged } from '@/components/paged-list/usePaged'
import { onPage } from '@/platform/page'
import { openPage } from '@/platform/pageStack'
import { addToCart, getGoodsCount, getGoodsList } from './api'
import type { ShopGoods } from './types'

export const typeList = [
  { typeId: 1, name: '推荐' },
  { typeId: 2, name: '培训教材' },
  { typeId: 3, name: '考试题库' },
  { typeId: 4, name: '海图资料' },
  { typeId: 6, name: '记录簿' },
  { typeId: 10, name: '其他' },
]
/** A pause in typing, after which the word is searched */
const PAUSE = 250

export function useShopHome() {
  const toast = useToast()
  const searchWord = ref('')
  /** None while a search goes through all of them */
  const goodstype = ref<number | ''>(1)
  const goods = usePaged<ShopGoods>({
    mode: 'whole',
    load: () => getGoodsList(goodstype.value, searchWord.value.trim()),
  })

  let typing: ReturnType<typeof setTimeout> | undefined
  onScopeDispose(() => clearTimeout(typing))
  function show(type: number | '') {
    clearTimeout(typing)
    goodstype.value = type
    goods.restart()
  }
  watch(searchWord, () => {
    clearTimeout(typing)
    typing = setTimeout(show, PAUSE, '')
  })
  const category = computed({
    get: () => typeList.findIndex(({ typeId }) => typeId === goodstype.value),
    set: (index) => show(typeList[index]?.typeId ?? ''),
  })

  const sumCount = ref(0)
  async function getSumCount() {
    if (userId() === '') {
      sumCount.value = 0
      return
    }
    const reply = await getGoodsCount()
    if (done(reply)) sumCount.value = reply.data ?? 0
  }
  const countAgain = () => getSumCount().catch((error) => console.error('cart', error))
  onPage('show', countAgain)
  onPurchase(countAgain)

  async function addCart({ id }: ShopGoods) {
    if (!requireSignIn('oneClick')) return
    if (!done(await addToCart(id))) return
    toast('添加成功')
    await getSumCount()
  }

  /** Looking closer is for users, too. */
  const open = (route: string, query = {}) => requireSignIn('oneClick') && openPage(route, query)
  const jump = () => open('/pages/home/shop/shop-cart')
  const goDetail = ({ id }: ShopGoods) => open('/pages/home/shop/good-detail/good-detail', { id })

  return { searchWord, category, goods, sumCount, addCart, jump, goDetail }
}
