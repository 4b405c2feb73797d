import { AD_PLACEMENTS } from '../../economy/catalogues/adPlacements'
import type { AdServeConfig } from '../../store/ads/adServeConfig'

/** Only these have a switch. */
export const LIVE_PLACEMENT_IDS: readonly string[] = AD_PLACEMENTS.filter(({ status }) => status === 'live').map(
  ({ id }) => id,
)

/** What the console shows, and what Apply would save. */
export type PendingServeConfig = {
  isGlobalKill: boolean
  killed: Readonly<Record<string, boolean>>
  holdoutPercent: number
  note: string
}

/** What this operator has changed and not yet saved; everything else follows the backend. */
export type ServeEdits = Partial<Omit<PendingServeConfig, 'killed'>> & { killed?: Readonly<Record<string, boolean>> }

const loadedValues = (config: AdServeConfig): PendingServeConfig => ({
  isGlobalKill: config.kill_switch_global,
  killed: Object.fromEntries(LIVE_PLACEMENT_IDS.map((id) => [id, config.kill_switch_per_placement[id] === true])),
  holdoutPercent: config.holdout_percent,
  note: config.operator_notes ?? '',
})

export function withEdits(config: AdServeConfig, edits: ServeEdits): PendingServeConfig {
  const loaded = loadedValues(config)
  return { ...loaded, ...edits, killed: { ...loaded.killed, ...edits.killed } }
}

/**
 * Forgets the edits that say what the backend says anyway. One that stayed would come back to life, and undo another
 * operator's switch, when that one changes the value later.
 */
export function openEdits(config: AdServeConfig, edits: ServeEdits): ServeEdits {
  const { killed: loadedKills, ...loaded } = loadedValues(config)
  const open = <T>(edited: T | undefined, before: T) => (edited === before ? undefined : edited)
  const kills = Object.entries(edits.killed ?? {}).filter(([id, isKilled]) => isKilled !== loadedKills[id])
  const left: ServeEdits = {
    isGlobalKill: open(edits.isGlobalKill, loaded.isGlobalKill),
    holdoutPercent: open(edits.holdoutPercent, loaded.holdoutPercent),
    note: open(edits.note, loaded.note),
    killed: kills.length > 0 ? Object.fromEntries(kills) : undefined,
  }
  return Object.fromEntries(Object.entries(left).filter(([, value]) => value !== undefined))
}

export const isDirty = (edits: ServeEdits): boolean => Object.keys(edits).length > 0

export const killedCount = ({ killed }: PendingServeConfig): number => Object.values(killed).filter(Boolean).length
