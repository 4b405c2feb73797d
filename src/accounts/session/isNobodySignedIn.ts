import { readSignInAnswer } from './signInAnswer'
import { hasStoredSession } from './storedSession'

/** Known without the backend: this device keeps no session, and the address brings none. */
export const isNobodySignedIn = () => !hasStoredSession() && !readSignInAnswer()
