import { reactive, watchEffect } from 'vue'
import { setLook } from '@/platform/device'
import { onPage } from '@/platform/page'
import { getStorage } from '@/platform/storage'

/** Where a choice is kept for all pages */
export const STYLE_KEY = 'setStyle'
export const FONT_KEY = 'setFont'

/**
 * The classes of the theme and the text size that the user chose, for the page's root element. While the page is on
 * top, toasts and dialogs have them too.
 */
export function useLook({ stored = true } = {}) {
  const look = reactive({
    styleClass: stored ? getStorage<string>(STYLE_KEY) : '',
    fontClass: stored ? getStorage<string>(FONT_KEY) : '',
  })
  const dress = () => setLook(look.styleClass, look.fontClass)
  const undress = () => setLook()
  watchEffect(dress)
  onPage('show', dress)
  onPage('hide', undress)
  onPage('unload', undress)
  return look
}
