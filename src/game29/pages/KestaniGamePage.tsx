import { type CSSProperties, useState } from 'react'
import { useSearchParams } from 'react-router'
import { getCareerStats } from '../../accounts/career/careerStats'
import { DEFAULT_DECK_ID } from '../../economy/catalogues/deckCatalogue'
import { useActiveDeck } from '../../economy/decks/useActiveDeck'
import type { BotTier } from '../../engine/rules/botNames'
import { useOpenPage } from '../../shell/history/useOpenPage'
import { PRODUCTS } from '../../shell/product/product'
import { useLocalRecord } from '../../shell/storage/localRecord'
import { LeaveConfirmation } from '../../table/confirm/LeaveConfirmation'
import { HostedTable } from '../../table/frame/HostedTable'
import { TableNotices } from '../../table/frame/TableNotices'
import { useTableScreen } from '../../table/frame/useTableScreen'
import { newMatchId } from '../../table/match/newMatchId'
import { KestaniHubFrame } from '../frame/KestaniHubFrame'
import { mayOpenTrump } from '../page/tableActions'
import { useKestaniMotion } from '../page/useKestaniMotion'
import { type KestaniMatchOptions, useKestaniTable } from '../page/useKestaniTable'
import { useMatchEnd } from '../page/useMatchEnd'
import { KESTANI_BOT_DELAY_MS, trickPauseMs } from '../players/botPacing'
import { kestaniPrefs } from '../prefs/kestaniPrefs'
import { KESTANI_TABLE_PROFILE } from '../table/kestaniTableProfile'
import { buildKestaniTableHandlers } from '../view/tableHandlers'
import './KestaniGamePage.css'

declare global {
  interface Window {
    /**
     * Settings of browser tests, which speed up a match or start it near its end. Only builds for these tests read
     * them.
     */
    __kestani29_settings?: KestaniMatchOptions
  }
}

const TIERS: readonly BotTier[] = ['Casual', 'Pro', 'Elite']

/** New players meet three casual bots. After the first finished match, the three bots have different levels. */
const defaultBotTier = (): BotTier | undefined =>
  getCareerStats('kestani29').matchesPlayed === 0 ? 'Casual' : undefined

/** A match of Kestani 29 on this device against three bots. */
export function KestaniGamePage() {
  const [query] = useSearchParams()
  const requestedTier = query.get('tier')?.toLowerCase()
  const chosenTier = TIERS.find((botTier) => botTier.toLowerCase() === requestedTier)
  // The key starts a new match when the level of the opponents in the URL changes.
  return <KestaniMatch key={chosenTier} chosenTier={chosenTier} />
}

function KestaniMatch({ chosenTier }: { chosenTier?: BotTier }) {
  const [{ tier, options, matchRecord }] = useState(() => ({
    tier: chosenTier ?? defaultBotTier(),
    options: import.meta.env.VITE_FAST_MATCHES === '1' ? window.__kestani29_settings : undefined,
    matchRecord: { mode: 'quickplay', matchId: newMatchId() } as const,
  }))
  useTableScreen()
  const motion = useKestaniMotion()
  const openPage = useOpenPage()
  const { table, view, actions, bidResult } = useKestaniTable(tier, options)
  // A rematch keeps only a chosen level, so that newcomers meet better opponents in their second match.
  const openSummary = useMatchEnd(table, matchRecord.matchId, chosenTier)
  const isOver = table.match.phase === 'MATCH_OVER'
  const { lobby } = PRODUCTS.kestani29.routes
  const on = buildKestaniTableHandlers({
    ...actions,
    onExitToLobby: () => (isOver ? openSummary() : openPage(lobby, { replace: true })),
  })
  const { pacing } = useLocalRecord(kestaniPrefs)
  const [deckId] = useActiveDeck()
  const pauseStyle = { '--trick-pause': `${trickPauseMs(KESTANI_BOT_DELAY_MS.PLAY[pacing])}ms` } as CSSProperties
  return (
    <KestaniHubFrame page="play" preventsReturn>
      <div className="k29-game-stage" style={pauseStyle} data-testid="kestani29-stage">
        <div className="pt-shell">
          <HostedTable
            state={view}
            on={on}
            // Players who have not chosen another deck see the cards and the felt of Kestani 29 instead of those of
            // Velmora 304.
            deckId={deckId === DEFAULT_DECK_ID ? 'default' : deckId}
            ruleProfile={KESTANI_TABLE_PROFILE}
            openTrumpAllowed={mayOpenTrump(table.match)}
            matchRecord={matchRecord}
            motion={motion}
          />
        </div>
      </div>
      <TableNotices seats={view.seats} trumpOpening={null} bidResult={bidResult} />
      <LeaveConfirmation isMatchRunning={!isOver} lobby={lobby} />
    </KestaniHubFrame>
  )
}
