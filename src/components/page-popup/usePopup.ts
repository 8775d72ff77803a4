import type { PopupInstance } from 'vant'
import { nextTick, type Ref, ref, type ShallowRef, unref, watch } from 'vue'
import { leadFocus } from '@/platform/focus'
import { onPage } from '@/platform/page'

/** Milliseconds in which a tap is still the second one of the double tap that opened the popup */
const DOUBLE_TAP = 300

/**
 * What every popup of a page does: the back press closes it, the focus goes in and comes back, and of a double tap on
 * its opener nothing reaches it. Gives whether it takes taps yet.
 */
export function usePopup(
  show: Readonly<Ref<boolean>>,
  close: () => unknown,
  /** Or anything that stands in it */
  popup: Readonly<ShallowRef<PopupInstance | HTMLElement | null>>,
): Ref<boolean> {
  const settled = ref(false)

  watch(
    show,
    async (open, _, onCleanup) => {
      settled.value = false
      if (!open) return
      const focus = leadFocus()
      const timer = setTimeout(() => {
        settled.value = true
      }, DOUBLE_TAP)
      onCleanup(() => {
        clearTimeout(timer)
        focus.back()
      })
      await nextTick()
      // Vant hands it out as the ref that holds it, whatever its types say
      const at = popup.value
      const element = at instanceof HTMLElement ? at.closest<HTMLElement>('[role=dialog]') : unref(at?.popupRef)
      if (element) focus.into(element)
    },
    { immediate: true },
  )

  onPage('backPress', () => {
    const open = show.value
    if (open) close()
    return open
  })

  return settled
}
