import { phoneTextScale, setTextScale } from '@/platform/device'
import { getStorage, setStorage } from '@/platform/storage'

export type RootFontSize = '12px' | '14px' | '16px' | '18px'

const KEY = 'root_font_size'

/** Larger texts would no longer fit the screens */
const LARGEST = 1.5

/** The text size that the user chose, app-wide. */
export const base = {
  getRootFontSize: (): RootFontSize => getStorage(KEY) || '14px',
  setRootFontSize(size: RootFontSize): void {
    setStorage(KEY, size)
    applyFontSize()
  },
}

/** Draws all texts in the size chosen here, times the one that the phone itself is set to. */
export function applyFontSize(): void {
  const chosen = Number.parseInt(base.getRootFontSize(), 10) / 14
  setTextScale(Math.min(LARGEST, chosen * phoneTextScale()))
}
