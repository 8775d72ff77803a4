/** What Android asks its user about before an app may do it. Only a package for Android has it: see PhonePlugin.java. */
import { type PermissionState, registerPlugin } from '@capacitor/core'

type Access = 'calls' | 'camera'

interface AndroidPhone {
  checkPermissions(): Promise<Record<Access, PermissionState>>
  requestPermissions(wanted: { permissions: Access[] }): Promise<Record<Access, PermissionState>>
  /** Calls at once; fails without the permission */
  call(options: { number: string }): Promise<void>
  /** Opens the app's page in the phone's settings */
  openSettings(): Promise<void>
}

export const androidPhone = registerPlugin<AndroidPhone>('Phone')
