/** Toasts and the loading notice share one place on the screen: the later one takes it. */
import { closeToast, showLoadingToast, showNotify, showToast } from 'vant'
import { untilLeft } from './pageStack'

/** The loading notice that stands; it is as old as its number. */
let loading = 0
let notices = 0
/** What the latest toast says: the same words again are the same toast. */
let words = ''

/** Read aloud by a screen reader; Vant would have a dialog, which isn't. */
const aloud = { role: 'alert' }

export interface ToastOptions {
  icon?: 'success' | 'fail'
  /** Milliseconds; 1,500 when not given */
  duration?: number
}

/** Gives the way to take this one down before its time. */
export function toast(message: string, { icon, duration = 1500 }: ToastOptions = {}): () => void {
  loading = 0
  if (message !== words) notices += 1
  words = message
  const shown = notices
  showToast({ ...aloud, message, duration, type: icon ?? 'text' })
  return () => {
    if (notices === shown) closeToast()
  }
}

/** Stands until it is hidden, a toast takes its place or its page is left. Gives the way to hide this one alone. */
export function showLoading(message: string, { blocks = true } = {}): () => void {
  loading = ++notices
  words = ''
  const shown = loading
  showLoadingToast({ ...aloud, message, duration: 0, forbidClick: blocks })
  const hide = () => {
    if (loading === shown) hideLoading()
  }
  // what a page waits for must not keep the next one from being used
  untilLeft().addEventListener('abort', hide)
  return hide
}

interface LoadingOptions {
  /** Nothing can be tapped meanwhile */
  blocks?: boolean
  /** For work that follows an `await`: the signal that was taken before it */
  left?: AbortSignal
}

/**
 * Shows a notice for as long as the work takes, and takes down no other. The work ends wherever the user is by then, but
 * tells and opens nothing once `left.aborted`: they have gone on to another page.
 */
export async function whileLoading<Result>(
  message: string,
  work: (left: AbortSignal) => Promise<Result>,
  { blocks, left = untilLeft() }: LoadingOptions = {},
): Promise<Result> {
  const hide = left.aborted ? undefined : showLoading(message, { blocks })
  try {
    return await work(left)
  } finally {
    hide?.()
  }
}

/** Takes down a loading notice; a toast that has taken its place stays. */
export function hideLoading(): void {
  if (loading) closeToast()
  loading = 0
}

/** A red bar at the head of the screen, for two seconds. */
export function showErrorBar(message: string): void {
  showNotify({ type: 'danger', message, duration: 2000 })
}
