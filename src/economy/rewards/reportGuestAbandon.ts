import * as v from 'valibot'
import { getGuestDeviceId, isValidGuestDeviceId } from '../../accounts/guest/guestDeviceId'
import { callProcedure, type ProcedureClient } from '../../shell/backend/procedure'
import { withTimeout } from '../../shell/backend/withTimeout'
import { isFeatureEnabled } from '../../shell/flags/featureFlags'

/** A short timeout, so that a slow backend does not prevent the player from leaving. */
const TIMEOUT_MS = 2000

/**
 * Reports that a guest has left a running match. Guests on this device must then wait before the next match. Signed-in
 * players pay a penalty instead, which the game server collects.
 */
export async function reportGuestAbandon(roomId: string, client?: ProcedureClient): Promise<void> {
  const p_device_id = getGuestDeviceId()
  if (!isFeatureEnabled('economy_phase2') || !isValidGuestDeviceId(p_device_id)) return
  const args = { p_device_id, p_room_id: roomId, p_match_id: roomId, p_ua_hash: null }
  const request = callProcedure('log_guest_device_abandon_v1', args, v.unknown(), { client })
  await withTimeout(TIMEOUT_MS, request).catch(() => {})
}
