import { createStore } from '../../shell/hooks/store'
import type { AuthUser } from './authUser'
import { endSignInRedirect } from './signInRedirect'

/** The account of an e-mail link that was opened while another account is signed in. The player is asked first. */
export const accountSwitch = createStore<AuthUser | null>(null)

/** Keeps the current account. The e-mail link is forgotten. */
export function keepAccount(): void {
  endSignInRedirect()
  accountSwitch.write(null)
}
