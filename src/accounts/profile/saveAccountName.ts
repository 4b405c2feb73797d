import { getBackendClient } from '../../shell/backend/backend'
import { validateDisplayName } from '../guest/validateDisplayName'
import type { AuthResult } from '../session/authClient'
import { authStore } from '../session/useAuth'
import { saveProfileRow } from './saveProfileRow'

const OTHERWISE = 'Could not save the name.'

/** Names a signed-in player anew: in the account, which this player's pages read, and in the profile, which others see. */
export async function saveAccountName(name: string): Promise<AuthResult> {
  const checked = validateDisplayName(name)
  if (!checked.valid) return { ok: false, reason: checked.reason }
  const renamed = await authStore.setAccountName(checked.sanitized)
  const { user } = authStore.getSnapshot()
  if (!renamed.ok || !user) return renamed
  const change = { display_name: checked.sanitized }
  const saved = await saveProfileRow(change, { client: getBackendClient(), userId: user.id, otherwise: OTHERWISE })
  return saved.ok ? renamed : { ok: false, reason: saved.message || OTHERWISE }
}
