import { createStore } from '../../shell/hooks/store'
import type { AuthUser } from './authUser'

/** The account of an e-mail link that was opened while another account is signed in. The player is asked first. */
export const accountSwitch = createStore<AuthUser | null>(null)
