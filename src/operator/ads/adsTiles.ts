/*
 * Turns the pending configuration and the funnel rows into the tiles of the ads console. The
 * switch and holdout tiles depend on the configuration and the events tile on the rows, so either
 * group can show real values while the other is still unknown. Since the configuration is the
 * pending one, unsaved edits already show in the tiles.
 */
import { formatLocalCount } from '../../shell/texts/numberTexts'
import { UNKNOWN } from '../kpis/kpiFormats'
import type { AdFunnelSummaryRow } from './adFunnel'
import { killedCount, LIVE_PLACEMENT_IDS, type PendingServeConfig } from './serveEdits'

export type AdsConsoleView = 'overview' | 'kill' | 'holdout' | 'funnel'
type AdsTone = 'warn' | 'danger'

export type AdsTile = {
  testId: string
  label: string
  value: string
  valueTestId?: string
  sub: string
  tone?: AdsTone
  opens: AdsConsoleView
}

/**
 * The global switch is checked first, so `danger` wins even if single placements are killed as
 * well.
 */
export function servingTone(pending: PendingServeConfig | undefined): AdsTone | undefined {
  if (!pending) return undefined
  if (pending.isGlobalKill) return 'danger'
  return killedCount(pending) > 0 ? 'warn' : undefined
}

/**
 * The upper end is tested first: 100 gives `danger`, 5 gives `warn`, and 0 gives a text without a
 * tone.
 */
function holdoutStatus(percent: number): Pick<AdsTile, 'sub' | 'tone'> {
  if (percent >= 100) return { sub: 'all users in holdout', tone: 'danger' }
  return percent > 0 ? { sub: 'no-ads cohort', tone: 'warn' } : { sub: 'no holdout active' }
}

/**
 * The last text covers the state in between: the global switch is off, but at least one placement
 * is killed.
 */
function globalSwitchText(pending: PendingServeConfig): string {
  if (pending.isGlobalKill) return 'All placements killed'
  return killedCount(pending) === 0 ? 'All placements active' : 'No global stop'
}

/**
 * Both branches return the same `testId`s in the same order. The strip uses them as keys, so its
 * buttons stay in place when the configuration arrives.
 */
function switchTiles(pending: PendingServeConfig | undefined): AdsTile[] {
  const globalTile = { testId: 'fa-tile-global', label: 'Global serving', valueTestId: 'fa-tile-global-state' }
  const placements = { testId: 'fa-tile-pp', label: 'Per-placement' }
  const holdout = { testId: 'fa-tile-holdout', label: 'Holdout' }
  if (!pending) {
    const unknownState = { value: UNKNOWN, sub: 'not known yet' }
    return [
      { ...globalTile, ...unknownState, opens: 'kill' },
      { ...placements, ...unknownState, opens: 'kill' },
      { ...holdout, ...unknownState, opens: 'holdout' },
    ]
  }
  const killedPlacements = killedCount(pending)
  const placementCount = LIVE_PLACEMENT_IDS.length
  // Read only if something is killed: `sub` handles zero first, so 0 of 0 says "None killed" and
  // not "All killed".
  const killedText = killedPlacements === placementCount ? 'All killed' : 'killed of live'
  return [
    {
      ...globalTile,
      value: pending.isGlobalKill ? 'OFF' : 'LIVE',
      sub: globalSwitchText(pending),
      tone: pending.isGlobalKill ? 'danger' : undefined,
      opens: 'kill',
    },
    {
      ...placements,
      value: `${killedPlacements}/${placementCount}`,
      sub: killedPlacements === 0 ? 'None killed' : killedText,
      tone: killedPlacements > 0 ? 'warn' : undefined,
      opens: 'kill',
    },
    {
      ...holdout,
      value: `${pending.holdoutPercent}%`,
      ...holdoutStatus(pending.holdoutPercent),
      opens: 'holdout',
    },
  ]
}

/**
 * Sums from 1000 on are shortened to one decimal: 999 stays whole, 1000 becomes `1.0k` and 7342
 * becomes `7.3k`.
 */
function eventsText(rows: readonly AdFunnelSummaryRow[]): string {
  const events = rows.reduce((sum, row) => sum + row.events, 0)
  return events >= 1000 ? `${(events / 1000).toFixed(1)}k` : formatLocalCount(events)
}

function rowsText(count: number): string {
  if (count === 0) return 'no rows in pivot'
  return count === 1 ? '1 row in pivot' : `${count} rows in pivot`
}

/**
 * An empty `rows` list is a known result and shows zero events; only undefined shows as unknown.
 */
export const adsTiles = (
  pending: PendingServeConfig | undefined,
  rows: readonly AdFunnelSummaryRow[] | undefined,
): AdsTile[] => [
  ...switchTiles(pending),
  {
    testId: 'fa-tile-funnel',
    label: 'Events · 24h',
    value: rows ? eventsText(rows) : UNKNOWN,
    valueTestId: 'fa-tile-events',
    sub: rows ? rowsText(rows.length) : 'not known yet',
    opens: 'funnel',
  },
]
