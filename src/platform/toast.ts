/** Toasts and the loading notice share one place on the screen: the later one takes it. */
import { closeToast, showLoadingToast, showNotify, showToast } from 'vant'

let loading = false

/** Read aloud by a screen reader; Vant would have a dialog, which isn't. */
const aloud = { role: 'alert' }

export interface ToastOptions {
  icon?: 'success' | 'fail'
  /** Milliseconds; 1,500 when not given */
  duration?: number
}

export function toast(message: string, { icon, duration = 1500 }: ToastOptions = {}): void {
  loading = false
  showToast({ ...aloud, message, duration, type: icon ?? 'text' })
}

/** Stands until it is hidden or a toast takes its place. */
export function showLoading(message: string, { blocks = true } = {}): void {
  loading = true
  showLoadingToast({ ...aloud, message, duration: 0, forbidClick: blocks })
}

/** Takes down a loading notice; a toast that has taken its place stays. */
export function hideLoading(): void {
  if (loading) closeToast()
  loading = false
}

/** A red bar at the head of the screen, for two seconds. */
export function showErrorBar(message: string): void {
  showNotify({ type: 'danger', message, duration: 2000 })
}
