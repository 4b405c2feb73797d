import * as v from 'valibot'
import { callProcedure } from './procedure'
import { useBackendCall } from './useBackendCall'

const REFRESH_MS = 60_000
/** Smaller differences come from slow connections. */
const IGNORED_DIFFERENCE_MS = 30_000

async function fetchClockOffset() {
  const result = await callProcedure('app_now', {}, v.pipe(v.string(), v.isoTimestamp()), { resultShape: 'whole' })
  return result.ok ? ({ ok: true, value: Date.parse(result.value) - Date.now() } as const) : result
}

/**
 * Returns how many milliseconds the server's clock is ahead of the device's clock, which can be wrong by hours. Use the
 * offset for times that the server decides, such as the start of a tournament. It is 0 until the server has answered.
 */
export function useServerClockOffset(): number {
  const call = useBackendCall('clock offset', fetchClockOffset, { everyMs: REFRESH_MS })
  const offsetMs = ('value' in call && call.value) || 0
  return Math.abs(offsetMs) > IGNORED_DIFFERENCE_MS ? offsetMs : 0
}
