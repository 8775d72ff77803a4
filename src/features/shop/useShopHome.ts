import { computed, onScopeDispose, ref, watch } from 'vue'
import { attempt } from '@/common/ajax'
import { requireSignIn } from '@/common/session'
import { refreshElsewhere, useToast } from '@/common/submitOnce'
import { usePaged } from '@/components/paged-list/usePaged'
import { usePage } from '@/platform/page'
import { openPage, type Route } from '@/platform/pageStack'
import { whileSlow } from '@/platform/toast'
import { getGoodsList } from './api'
import type { ShopGoods } from './types'
import { useCartCount } from './useCartCount'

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

  const { count: sumCount, add } = useCartCount()
  const page = usePage()
  async function addCart({ id }: ShopGoods) {
    if (!requireSignIn('oneClick') || !(await whileSlow(attempt(add(id))))) return
    toast('添加成功')
    // the cart has been opened before it was in
    refreshElsewhere(page)
  }

  /** Looking closer is for users, too. */
  const open = (route: Route, query = {}) => requireSignIn('oneClick') && openPage(route, query)
  const jump = () => open('/pages/home/shop/shop-cart')
  const goDetail = ({ id }: ShopGoods) => open('/pages/home/shop/good-detail/good-detail', { id })

  return { searchWord, category, goods, sumCount, addCart, jump, goDetail }
}
