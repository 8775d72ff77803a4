/** What earlier builds for the browser kept outside the phone's storage. Only read to be removed. */
export const getLeftover = (key: string): string | null => localStorage.getItem(key)
export const removeLeftover = (key: string): void => localStorage.removeItem(key)

export function removeLeftoverDatabase(name: string): void {
  indexedDB.deleteDatabase(name).onerror = (event) => console.error('not removed', name, event)
}
