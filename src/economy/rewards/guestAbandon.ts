import * as v from 'valibot'
import { getGuestDeviceId, isValidGuestDeviceId } from '../../accounts/guest/guestDeviceId'
import { answerWithin } from '../../shell/backend/answerWithin'
import { callProcedure, type ProcedureClient } from '../../shell/backend/procedure'
import { isFeatureEnabled } from '../../shell/flags/featureFlags'

/** Nobody is kept at a table because the backend is slow. */
const PATIENCE_MS = 2000

/**
 * Notes the device of a guest who leaves a running match: it has to wait before the next one. Members pay coins instead,
 * which the game server sees to.
 */
export async function noteGuestAbandon(roomId: string, client?: ProcedureClient): Promise<void> {
  const p_device_id = getGuestDeviceId()
  if (!isFeatureEnabled('economy_phase2') || !isValidGuestDeviceId(p_device_id)) return
  const args = { p_device_id, p_room_id: roomId, p_match_id: roomId, p_ua_hash: null }
  const noted = callProcedure('log_guest_device_abandon_v1', args, v.unknown(), { client })
  await answerWithin(PATIENCE_MS, noted).catch(() => {})
}
