import { useState } from 'react'
import { getSfxEngine } from '../../shell/audio/sfxEngine'
import { vibrateOnTap } from '../../shell/device/vibrateOnTap'
import { afterFrame } from '../../shell/hooks/afterFrame'
import { createLocalDriver } from '../../table/match/localDriver'
import { type AppliedMove, type PacedState, pacedGame } from '../../table/match/pacedGame'
import { useLocalDriver } from '../../table/match/useLocalDriver'
import type { ZozeCard, ZozeSuit } from '../rules/zozeCards'
import { activeZozeSeat, legalPlaysForActiveSeat } from '../rules/zozeMatch'
import type { ZozeMatchState } from '../rules/zozeState'
import { type ZozeGame, type ZozeMove, type ZozeSettings, zozeGame } from './zozeGame'
import { saveMatchSummary } from './zozeMatchSummary'
import { LOCAL_SEAT } from './zozeRoster'
import { soundsOf } from './zozeSounds'

/** Taps on cards are ignored for this time after the player's move, because they may be the end of a double tap. */
const DOUBLE_TAP_MS = 300

export const isMyDeclaration = (match: ZozeMatchState) =>
  match.phase === 'AWAITING_ZOZE_DECLARATION' && match.hakemSeat === LOCAL_SEAT

/** Returns the cards that the local player can play now. */
export const myLegalCards = (match: ZozeMatchState): readonly ZozeCard[] =>
  match.phase === 'PLAYING' && activeZozeSeat(match) === LOCAL_SEAT ? legalPlaysForActiveSeat(match) : []

function createMoveListener() {
  /**
   * The paused time of earlier matches at this table. It is subtracted for a rematch, because the driver counts the
   * pauses of all matches.
   */
  let pausedInEarlierMatchesMs = 0
  return (moves: readonly AppliedMove<ZozeGame, ZozeMove>[], { game }: PacedState<ZozeGame>, waitedMs: number) => {
    for (const { move, before } of moves) {
      for (const sound of soundsOf(move, before.match, game.match)) getSfxEngine().play(sound)
      if (move.kind === 'rematch') pausedInEarlierMatchesMs = waitedMs
      const isOver = game.match.phase === 'MATCH_OVER' && before.match.phase !== 'MATCH_OVER'
      if (isOver) saveMatchSummary(game, waitedMs - pausedInEarlierMatchesMs)
    }
  }
}

export interface ZozeTableActions {
  readonly declare: (suit: ZozeSuit) => void
  readonly play: (card: ZozeCard) => void
  readonly rematch: () => void
}

/**
 * Creates the driver of a match and the handlers for the player's taps. The handlers ignore taps while the match is not
 * waiting for the player.
 */
function createTable(settings?: Partial<ZozeSettings>) {
  const driver = createLocalDriver(pacedGame(zozeGame(settings)), createMoveListener())
  const send = (move: ZozeMove) => driver.send({ kind: 'move', move })
  const match = () => driver.read().state.game.match
  let changeShownAtMs = Number.NEGATIVE_INFINITY
  /**
   * Ignores taps until `DOUBLE_TAP_MS` after the frame that shows the player's move. A slow phone reports the second
   * half of a double tap only after this frame.
   */
  const ignoreDoubleTaps = () => {
    changeShownAtMs = Number.POSITIVE_INFINITY
    afterFrame(() => {
      changeShownAtMs = performance.now()
    })
  }
  const actions: ZozeTableActions = {
    declare(suit) {
      if (!isMyDeclaration(match())) return
      ignoreDoubleTaps()
      send({ kind: 'declare', suit })
    },
    play(card) {
      if (performance.now() - changeShownAtMs < DOUBLE_TAP_MS) return
      if (!myLegalCards(match()).some(({ id }) => id === card.id)) return
      ignoreDoubleTaps()
      vibrateOnTap()
      send({ kind: 'play', card })
    },
    rematch() {
      if (match().phase === 'MATCH_OVER') send({ kind: 'rematch' })
    },
  }
  return { driver, actions }
}

export function useZozeMatch(settings?: Partial<ZozeSettings>) {
  const [{ driver, actions }] = useState(() => createTable(settings))
  const { state } = useLocalDriver(driver)
  return { match: state.game.match, actions }
}
