import { settings } from '@/settings'

/** The address of a picture of the back end: full ones as they are, paths behind the image host. */
export function $solveImage(path: string | number | null | undefined): string {
  if (!path) return ''
  const text = String(path)
  return text.includes('http') ? text : settings.imageHost + text.replace(/^\//, '')
}
