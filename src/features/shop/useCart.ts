import { computed } from 'vue'
import { done, tellFailure } from '@/common/ajax'
import { confirm } from '@/common/confirm'
import { type ListRows, readList } from '@/common/listReply'
import { totalFen } from '@/common/money'
import { refreshElsewhere, useToast } from '@/common/submitOnce'
import { usePaged } from '@/components/paged-list/usePaged'
import { usePage } from '@/platform/page'
import { deleteFromCart, getCart, updateCartNum } from './api'
import { keepCounts } from './counts'
import { buy } from './purchase'
import type { CartItem } from './types'

interface CartRow extends CartItem {
  /** Chosen, to be bought or deleted */
  flag: boolean
}

export function useCart() {
  const toast = useToast()
  const page = usePage()
  const cart = usePaged<CartRow>({ mode: 'whole', load: getgoodsList })

  const counts = keepCounts(
    async (id, step) => {
      const changed = done(await updateCartNum(id, step))
      if (!changed) toast('接口错误', { icon: 'fail' })
      return changed
    },
    (id, cartCount) => cart.patch(id, { cartCount }),
  )

  async function getgoodsList(): Promise<ListRows<CartRow>> {
    const { rows } = readList<CartItem>(await getCart())
    const chosen = new Set(cart.rows.filter(({ flag }) => flag).map(({ id }) => id))
    const cartRow = (item: CartItem): CartRow => ({
      ...item,
      cartCount: counts.wanted(item.id) ?? item.cartCount,
      flag: chosen.has(item.id),
    })
    return { rows: rows.map(cartRow) }
  }

  /** Asks for the cart once the taps have settled: after an answer that got lost only the back end knows the number. */
  async function changeCartNum({ id, cartCount }: CartRow, by: 1 | -1) {
    const settled = counts.change(id, cartCount, by)
    if (!settled) return
    await settled.catch(tellFailure)
    refreshElsewhere(page)
    await cart.refresh()
  }

  const chosen = computed(() => cart.rows.filter(({ flag }) => flag))
  const allchecked = computed(() => cart.rows.length > 0 && chosen.value.length === cart.rows.length)
  const totalNum = computed(() => chosen.value.reduce((sum, { cartCount }) => sum + cartCount, 0))
  const totalPrice = computed(
    () => totalFen(chosen.value.map(({ priceVip, cartCount }) => ({ price: priceVip, count: cartCount }))) / 100,
  )

  const selectItem = ({ id, flag }: CartRow) => cart.patch(id, { flag: !flag })
  function selectAll() {
    const flag = !allchecked.value
    for (const { id } of cart.rows) cart.patch(id, { flag })
  }

  function hasChosen(): boolean {
    if (!chosen.value.length) toast('请至少选择一个商品')
    return chosen.value.length > 0
  }

  async function deleteCart() {
    if (!hasChosen()) return
    const ids = chosen.value.map(({ id }) => id)
    const question = { title: '提示', text: '确定删除这些商品吗？', deletes: true }
    if (!(await confirm({ ...question, deed: () => deleteFromCart(ids) }))) return
    for (const id of ids) cart.remove(id)
    toast('删除成功')
    await cart.refresh()
  }

  function jumpOrder() {
    if (hasChosen()) buy(chosen.value)
  }

  return { cart, allchecked, totalNum, totalPrice, changeCartNum, selectItem, selectAll, deleteCart, jumpOrder }
}
