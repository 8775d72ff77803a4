import type { PopupInstance } from 'vant'
import { nextTick, type Ref, type ShallowRef, unref, watch } from 'vue'
import { leadFocus } from '@/platform/focus'
import { onPage } from '@/platform/page'

/**
 * What every popup of a page does: the back press closes it, and the focus goes in and comes back.
 */
export function usePopup(
  show: Readonly<Ref<boolean>>,
  close: () => unknown,
  /** Or anything that stands in it */
  popup: Readonly<ShallowRef<PopupInstance | HTMLElement | null>>,
): void {
  watch(
    show,
    async (open, _, onCleanup) => {
      if (!open) return
      const focus = leadFocus()
      onCleanup(focus.back)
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
}
