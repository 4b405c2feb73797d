import { AD_PLACEMENTS } from '../../economy/catalogues/adPlacements'
import type { AdServeConfig } from '../../store/ads/adServeConfig'

/** Placements that have a switch in the console. */
export const LIVE_PLACEMENT_IDS: readonly string[] = AD_PLACEMENTS.filter(({ status }) => status === 'live').map(
  ({ id }) => id,
)

/** The configuration shown in the console, which "Apply" would save. */
export type PendingServeConfig = {
  isGlobalKill: boolean
  killed: Readonly<Record<string, boolean>>
  holdoutPercent: number
  note: string
}

/** The operator's unsaved changes. Fields that the operator has not changed are missing. */
export type ServeEdits = Partial<Omit<PendingServeConfig, 'killed'>> & { killed?: Readonly<Record<string, boolean>> }

const toPendingConfig = (config: AdServeConfig): PendingServeConfig => ({
  isGlobalKill: config.kill_switch_global,
  killed: Object.fromEntries(LIVE_PLACEMENT_IDS.map((id) => [id, config.kill_switch_per_placement[id] === true])),
  holdoutPercent: config.holdout_percent,
  note: config.operator_notes ?? '',
})

export function applyEdits(config: AdServeConfig, edits: ServeEdits): PendingServeConfig {
  const loadedConfig = toPendingConfig(config)
  return { ...loadedConfig, ...edits, killed: { ...loadedConfig.killed, ...edits.killed } }
}

/**
 * Removes edits that equal the backend's configuration. Otherwise, if another operator changed the same value later,
 * such an edit would undo that change.
 */
export function unsavedEdits(config: AdServeConfig, edits: ServeEdits): ServeEdits {
  const loaded = toPendingConfig(config)
  const unlessEqual = <T>(editedValue: T | undefined, loadedValue: T) =>
    editedValue === loadedValue ? undefined : editedValue
  const changedPlacements = Object.entries(edits.killed ?? {}).filter(
    ([id, isKilled]) => isKilled !== loaded.killed[id],
  )
  const remainingEdits: ServeEdits = {
    isGlobalKill: unlessEqual(edits.isGlobalKill, loaded.isGlobalKill),
    holdoutPercent: unlessEqual(edits.holdoutPercent, loaded.holdoutPercent),
    note: unlessEqual(edits.note, loaded.note),
    killed: changedPlacements.length > 0 ? Object.fromEntries(changedPlacements) : undefined,
  }
  return Object.fromEntries(Object.entries(remainingEdits).filter(([, value]) => value !== undefined))
}

export const isDirty = (edits: ServeEdits): boolean => Object.keys(edits).length > 0

export const killedCount = ({ killed }: PendingServeConfig): number => Object.values(killed).filter(Boolean).length
