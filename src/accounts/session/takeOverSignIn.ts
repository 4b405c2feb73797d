import { answerWithin } from '../../shell/backend/answerWithin'
import { backendOrNothing } from '../../shell/backend/backend'
import { AUTH_SESSION_TIMEOUT_MS } from './authStore'
import { authStore } from './useAuth'

const codeInAddress = () => new URLSearchParams(window.location.search).has('code')

/**
 * An address that brings a sign-in's code or error belongs to the backend client first: the router may replace it with
 * its first render. Start-up waits for this, but not for ever.
 */
export async function takeOverSignIn() {
  if (window.location.pathname === '/auth/native-callback') return
  if (!codeInAddress() && !new URLSearchParams(window.location.search).has('error')) return
  const client = backendOrNothing()
  if (!client) return
  authStore.expectCode()
  const taking = client.auth.initialize().then(({ error }) => {
    if (error || codeInAddress()) authStore.keepOldPassword()
  })
  await answerWithin(AUTH_SESSION_TIMEOUT_MS, taking).catch(() => {})
}
