import { useEffect, useMemo, useState } from 'react'
import type { BotTier } from '../../engine/rules/botNames'
import { createLocalDriver } from '../../table/match/localDriver'
import { pacedGame, pacedSeconds } from '../../table/match/pacedGame'
import { useLocalDriver } from '../../table/match/useLocalDriver'
import type { BidResult } from '../../table/panels/bidResultNoticeModel'
import type { KestaniMatchState } from '../match/matchState'
import { KESTANI_BOT_DELAY_MS } from '../players/botPacing'
import { kestaniPrefs } from '../prefs/kestaniPrefs'
import { kestaniTeamLetter } from '../rules/seats'
import { kestaniRules } from './kestaniPace'
import { createKestaniSounds } from './kestaniSounds'
import { createKestaniTable, type MatchStart } from './kestaniTable'
import { kestaniTableView } from './kestaniTableView'
import { type KestaniDriver, tableActions } from './tableActions'

export interface KestaniMatchOptions extends MatchStart {
  readonly clockScale?: number
}

const BID_RESULT_MS = 3000

/**
 * Returns the notice that another player has won the bidding; null if the local player has won it. After the second
 * round of bidding, there is a notice only if that round has raised the bid.
 */
function bidResultOf(before: KestaniMatchState, after: KestaniMatchState): BidResult | null {
  const { currentBid, phase, humanSeat } = after
  const isOver = before.phase.startsWith('BIDDING') && !phase.startsWith('BIDDING')
  if (
    !isOver ||
    !currentBid ||
    currentBid.bidder === humanSeat ||
    (phase === 'PLAYING' && currentBid.phase === 'FIRST_4_CARDS')
  )
    return null
  return {
    bidder: currentBid.bidder,
    bidderTeam: kestaniTeamLetter(currentBid.bidder),
    bid: currentBid.value,
    source: currentBid.phase,
    untilMs: Date.now() + BID_RESULT_MS,
  }
}

/** Runs a local match of Kestani 29 and returns its table and the handlers for the player's taps. */
export function useKestaniTable(tier: BotTier | undefined, options: KestaniMatchOptions = {}) {
  const [bidResult, setBidResult] = useState<BidResult | null>(null)
  const [{ driver, sounds, actions }] = useState(() => {
    const sounds = createKestaniSounds()
    const rules = kestaniRules(() => createKestaniTable(tier, options), {
      cardDelayMs: () => KESTANI_BOT_DELAY_MS.PLAY[kestaniPrefs.read().pacing],
      clockScale: options.clockScale,
    })
    const driver: KestaniDriver = createLocalDriver(pacedGame(rules), (moves, { game }) => {
      sounds.playFor(moves, game)
      for (const { before } of moves) {
        // Each change of the match replaces or removes the notice about the last bidding.
        if (before.match !== game.match) setBidResult(bidResultOf(before.match, game.match))
      }
    })
    return { driver, sounds, actions: tableActions(driver) }
  })
  useEffect(() => sounds.stop, [sounds])

  const { state, nowMs } = useLocalDriver(driver)
  const seconds = pacedSeconds(state, nowMs)
  const { game: table, clock } = state
  const total = clock?.totalSec ?? null
  const view = useMemo(() => kestaniTableView(table, { seconds, total }), [table, seconds, total])
  return { table, view, actions, bidResult }
}
