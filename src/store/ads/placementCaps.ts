import * as v from 'valibot'
import { findPlacement } from '../../economy/catalogues/adPlacements'
import { createLocalRecord } from '../../shell/storage/localRecord'

const MINUTE_MS = 60_000

const count = v.fallback(v.number(), 0)
const payouts = v.object({
  /** UTC date of the last payout. */
  dayKey: v.fallback(v.string(), ''),
  dayCount: count,
  lastShownAtMs: count,
})
const schema = v.object({ entries: v.record(v.string(), v.fallback(v.optional(payouts), undefined)) })

/**
 * When and how often this device received coins for ads, by placement. A placement is a button that offers a rewarded
 * ad.
 */
export type PlacementFrequencyState = v.InferOutput<typeof schema>

const record = createLocalRecord<PlacementFrequencyState>({
  key: 'velmora304.adstate.rewardedPlacements.v1',
  schema,
  initial: () => ({ entries: {} }),
})

export const readRewardedPlacementState = record.read
export const writeRewardedPlacementState = (state: PlacementFrequencyState) => void record.write(state)

export type PlacementAvailability =
  | { readonly available: true; readonly remainingToday: number }
  | {
      readonly available: false
      readonly reason:
        | 'ads_bridge_off'
        | 'ads_serve_flow_off'
        | 'unknown_placement'
        | 'placement_not_live'
        | 'daily_cap'
        | 'cooldown'
      readonly remainingToday: number
      readonly cooldownRemainingMs: number
    }

export const utcDayKey = (ms: number): string => new Date(ms).toISOString().slice(0, 10)

export function recordPlacementShown(id: string, state: PlacementFrequencyState, now: number): PlacementFrequencyState {
  const dayKey = utcDayKey(now)
  const previousEntry = state.entries[id]
  const dayCount = previousEntry?.dayKey === dayKey ? previousEntry.dayCount + 1 : 1
  return { entries: { ...state.entries, [id]: { dayKey, dayCount, lastShownAtMs: now } } }
}

/**
 * Returns whether an ad may be offered by a button (its placement), and the reason if not. The daily limit resets at
 * midnight UTC, but a running cooldown continues.
 */
export function checkPlacementAvailability(
  id: string,
  state: PlacementFrequencyState,
  now: number,
  bridgeUsable: boolean,
  serveFlowOn: boolean,
): PlacementAvailability {
  const unavailable = (
    reason: Extract<PlacementAvailability, { available: false }>['reason'],
    remaining = 0,
    waitMs = 0,
  ) => ({ available: false, reason, remainingToday: remaining, cooldownRemainingMs: waitMs }) as const
  if (!bridgeUsable) return unavailable('ads_bridge_off')
  if (!serveFlowOn) return unavailable('ads_serve_flow_off')
  const placement = findPlacement(id)
  if (!placement) return unavailable('unknown_placement')
  if (placement.status !== 'live') return unavailable('placement_not_live')
  const { maxPerDay, cooldownMinutes } = placement.frequencyCap
  const entry = state.entries[id]
  const remainingToday = Math.max(0, maxPerDay - (entry?.dayKey === utcDayKey(now) ? entry.dayCount : 0))
  if (remainingToday === 0) return unavailable('daily_cap')
  const lastShownAtMs = entry?.lastShownAtMs ?? 0
  const waitMs = cooldownMinutes * MINUTE_MS - (now - lastShownAtMs)
  // A stored time in the future is ignored, because it was saved while the device's clock was ahead.
  if (lastShownAtMs > 0 && lastShownAtMs <= now && waitMs > 0) return unavailable('cooldown', remainingToday, waitMs)
  return { available: true, remainingToday }
}
