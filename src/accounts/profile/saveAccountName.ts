import { validateDisplayName } from '../guest/validateDisplayName'
import type { AuthResult } from '../session/authClient'
import { authStore } from '../session/authStore'
import { friendlyAuthError } from '../session/friendlyAuthError'

/** Changes the name of a signed-in player. The backend copies it to the public profile. */
export async function saveAccountName(name: string): Promise<AuthResult> {
  const validation = validateDisplayName(name)
  if (!validation.valid) return { ok: false, reason: validation.reason }
  const result = await authStore.setAccountName(validation.sanitized)
  return result.ok ? result : { ok: false, reason: friendlyAuthError(result.reason, 'rename') }
}
