import { getBackendClient } from '../../shell/backend/backend'
import { validateDisplayName } from '../guest/validateDisplayName'
import type { AuthResult } from '../session/authClient'
import { friendlyAuthError } from '../session/friendlyAuthError'
import { authStore } from '../session/useAuth'
import { saveProfileRow } from './saveProfileRow'

const failed = (raw: string): AuthResult => ({ ok: false, reason: friendlyAuthError(raw, 'rename') })

/**
 * Names a signed-in player anew: in the profile, which others see, then in the account, which this player's pages read.
 * In this order the old name stays in sight here until both have the new one, and another try changes both.
 */
export async function saveAccountName(name: string): Promise<AuthResult> {
  const checked = validateDisplayName(name)
  if (!checked.valid) return { ok: false, reason: checked.reason }
  const { user } = authStore.getSnapshot()
  if (!user) return failed('')
  const change = { display_name: checked.sanitized }
  const saved = await saveProfileRow(change, { client: getBackendClient(), userId: user.id, otherwise: '' })
  if (!saved.ok) return failed(saved.message)
  const renamed = await authStore.setAccountName(checked.sanitized)
  return renamed.ok ? renamed : failed(renamed.reason)
}
