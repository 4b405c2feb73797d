import { readSignInParams } from '../redirect/signInParams'
import { hasStoredSession } from './storedSession'

/** Returns true if there is no stored session and no sign-in in the URL, which can be checked without the backend. */
export const isSurelySignedOut = () => !hasStoredSession() && !readSignInParams()
