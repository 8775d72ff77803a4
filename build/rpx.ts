import type { Plugin } from 'postcss'

/** Turns the layout unit `rpx`, 1/750 of the frame's width, into CSS. */
export function rpx(): Plugin {
  return {
    postcssPlugin: 'rpx',
    Declaration(declaration) {
      if (declaration.value.includes('rpx')) {
        declaration.value = declaration.value.replace(/(-?[\d.]+)rpx\b/g, 'calc($1 * var(--rpx))')
      }
    },
  }
}
