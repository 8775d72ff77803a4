import { ref } from 'vue'
import { onPage } from '@/platform/page'
import { topPage } from '@/platform/pageStack'
import { toast } from '@/platform/toast'
import { tellFailure } from './ajax'

/**
 * One submit at a time: locked from the tap until the page has gone. The work answers false when it was refused
 * or not ready; that unlocks it, and so does coming back to the page once the work is over.
 */
export function useSubmitOnce<Arguments extends unknown[]>(work: (...given: Arguments) => Promise<boolean>) {
  const busy = ref(false)
  let working = false
  // a page also shows when the user comes back from another app, with the work still running
  onPage('show', () => {
    busy.value = working
  })

  async function submit(...given: Arguments): Promise<void> {
    if (busy.value) return
    busy.value = true
    working = true
    const leaves = await work(...given).catch(tellFailure)
    working = false
    if (!leaves) busy.value = false
  }
  return { busy, submit }
}

/** Leaves once the text on the screen has been read, unless the user has left by then. */
export function leaveAfter(wait: number, leave: () => void): true {
  const page = topPage()
  setTimeout(() => topPage() === page && leave(), wait)
  return true
}

/** Shows a success long enough to be read, then leaves. */
export function succeed(text: string, wait: number, leave: () => void): true {
  toast(text, { icon: 'success', duration: wait })
  return leaveAfter(wait, leave)
}
