import { hasStoredSession } from './forgetStoredSession'
import { readSignInAnswer } from './signInAnswer'

/** Known without the backend: this device keeps no session, and the address brings none. */
export const isNobodySignedIn = () => !hasStoredSession() && !readSignInAnswer()
