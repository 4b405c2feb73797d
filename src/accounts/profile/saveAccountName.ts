import { validateDisplayName } from '../guest/validateDisplayName'
import type { AuthResult } from '../session/authClient'
import { friendlyAuthError } from '../session/friendlyAuthError'
import { authStore } from '../session/useAuth'

/** Changes the name of a signed-in player. The backend copies it to the public profile. */
export async function saveAccountName(name: string): Promise<AuthResult> {
  const checked = validateDisplayName(name)
  if (!checked.valid) return { ok: false, reason: checked.reason }
  const renamed = await authStore.setAccountName(checked.sanitized)
  return renamed.ok ? renamed : { ok: false, reason: friendlyAuthError(renamed.reason, 'rename') }
}
