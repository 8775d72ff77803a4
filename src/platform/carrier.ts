/** The carrier's one-click sign-in: it confirms the number of the phone's SIM card in a view of its own. */
import { standIns } from '@/settings'

interface CarrierViewOptions {
  /** The carrier's own terms are shown with a tick box, in this state and size */
  privacyTerms: { defaultCheckBoxState: boolean; textSize: number }
}

export interface Carrier {
  /** Fails without mobile data */
  preLogin(): Promise<void>
  /** Opens the view; fails with "用户关闭验证界面" when the user closes it */
  login(options: CarrierViewOptions): Promise<{ accessToken: string; openId: string }>
  closeAuthView(): void
}

/** None where the phone has no such service. */
export async function findCarrier(): Promise<Carrier | undefined> {
  return standIns ? (await import('./stand-ins/carrier')).carrier : undefined
}
