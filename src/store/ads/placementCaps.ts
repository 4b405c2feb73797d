import { isRecord } from '../../shell/backend'
import { readText, writeText } from '../../shell/storage'
import { findPlacement } from './adPlacements'

const KEY = 'velmora304.adstate.rewardedPlacements.v1'
const MINUTE_MS = 60_000

export interface PlacementFrequencyEntry {
  /** UTC day of the last payout. */
  readonly dayKey: string
  readonly dayCount: number
  readonly lastShownAtMs: number
}

/** When each placement last paid out on this device. */
export interface PlacementFrequencyState {
  readonly entries: Readonly<Record<string, PlacementFrequencyEntry | undefined>>
}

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
  const before = state.entries[id]
  const dayCount = before?.dayKey === dayKey ? before.dayCount + 1 : 1
  return { entries: { ...state.entries, [id]: { dayKey, dayCount, lastShownAtMs: now } } }
}

/** Whether this device may offer the placement. The day starts anew at midnight UTC; the cooldown runs across it. */
export function checkPlacementAvailability(
  id: string,
  state: PlacementFrequencyState,
  now: number,
  bridgeUsable: boolean,
  serveFlowOn: boolean,
): PlacementAvailability {
  const no = (reason: Extract<PlacementAvailability, { available: false }>['reason'], remaining = 0, waitMs = 0) =>
    ({ available: false, reason, remainingToday: remaining, cooldownRemainingMs: waitMs }) as const
  if (!bridgeUsable) return no('ads_bridge_off')
  if (!serveFlowOn) return no('ads_serve_flow_off')
  const placement = findPlacement(id)
  if (!placement) return no('unknown_placement')
  if (placement.status !== 'live') return no('placement_not_live')
  const { maxPerDay, cooldownMinutes } = placement.frequencyCap
  const entry = state.entries[id]
  const remainingToday = Math.max(0, maxPerDay - (entry?.dayKey === utcDayKey(now) ? entry.dayCount : 0))
  if (remainingToday === 0) return no('daily_cap')
  const last = entry?.lastShownAtMs ?? 0
  const waitMs = cooldownMinutes * MINUTE_MS - (now - last)
  if (last > 0 && waitMs > 0) return no('cooldown', remainingToday, waitMs)
  return { available: true, remainingToday }
}

const isFrequencyState = (value: unknown): value is PlacementFrequencyState =>
  isRecord(value) && isRecord(value.entries)

export function readRewardedPlacementState(): PlacementFrequencyState {
  try {
    const stored: unknown = JSON.parse(readText(KEY) ?? 'null')
    if (isFrequencyState(stored)) return stored
  } catch {
    // not JSON
  }
  return { entries: {} }
}

export function writeRewardedPlacementState(state: PlacementFrequencyState): void {
  writeText(KEY, JSON.stringify(state))
}
