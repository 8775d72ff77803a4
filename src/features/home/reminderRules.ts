/** When a user without a password is asked to set one: at once, again two days after the first no, then only elsewhere. */
import { getStorage, removeStorage, setStorage } from '@/platform/storage'

const STORAGE_KEYS = {
  LAST_CLOSE_TIME: 'passwordReminder_lastCloseTime',
  CLOSE_COUNT: 'passwordReminder_closeCount',
  REMINDER_MODE: 'passwordReminder_mode',
}
const HOUR = 60 * 60 * 1000

/** `myPage`: the home tab has asked often enough. */
type Mode = 'normal' | 'myPage'

export const getReminderMode = (): Mode => getStorage(STORAGE_KEYS.REMINDER_MODE) || 'normal'

export function checkNeedShowReminder(): boolean {
  const closed = Number(getStorage(STORAGE_KEYS.LAST_CLOSE_TIME)) || 0
  if (!closed) return true
  const hours = (Date.now() - closed) / HOUR
  if (getReminderMode() === 'myPage') return hours >= 168
  return Number(getStorage(STORAGE_KEYS.CLOSE_COUNT)) === 1 && hours >= 48
}

/** The user has said no. */
export function keepDismissal(): void {
  const count = (Number(getStorage(STORAGE_KEYS.CLOSE_COUNT)) || 0) + 1
  setStorage(STORAGE_KEYS.LAST_CLOSE_TIME, Date.now())
  setStorage(STORAGE_KEYS.CLOSE_COUNT, count)
  if (count >= 2) setStorage(STORAGE_KEYS.REMINDER_MODE, 'myPage' satisfies Mode)
}

export function resetReminderData(): void {
  for (const key of Object.values(STORAGE_KEYS)) removeStorage(key)
}
