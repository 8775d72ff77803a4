import type { RootFontSize } from '@/common/fontSize'

/** The four text sizes, as the slider has them in per cent. */
export const fontSizes: { size: RootFontSize; percent: number; caption: string }[] = [
  { size: '12px', percent: 85, caption: '小号' },
  { size: '14px', percent: 100, caption: '标准' },
  { size: '16px', percent: 115, caption: '大号' },
  { size: '18px', percent: 130, caption: '超大' },
]

/** Empty while the user has chosen none. */
export const captionOf = (stored: string): string => fontSizes.find(({ size }) => size === stored)?.caption ?? ''
