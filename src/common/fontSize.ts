import { ref } from 'vue'
import { getStorage, setStorage } from '@/platform/storage'

export type RootFontSize = '12px' | '14px' | '16px' | '18px'

const KEY = 'root_font_size'

/** How much larger than usual the user wants texts: the pages' `--scale`. */
export const fontScale = ref(1)

/** The text size that the user chose, app-wide. */
export const base = {
  getRootFontSize: (): RootFontSize => getStorage(KEY) || '14px',
  setRootFontSize(size: RootFontSize): void {
    setStorage(KEY, size)
    applyFontSize()
  },
}

export function applyFontSize(): void {
  fontScale.value = Number.parseInt(base.getRootFontSize(), 10) / 14
}
