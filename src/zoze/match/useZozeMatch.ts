import { useState } from 'react'
import { getSfxEngine } from '../../shell/audio/sfxEngine'
import { feelTap } from '../../shell/device/feelTap'
import { afterFrame } from '../../shell/hooks/afterFrame'
import { createLocalDriver } from '../../table/match/localDriver'
import { type MoveMade, type PacedState, pacedGame } from '../../table/match/pacedGame'
import { useLocalDriver } from '../../table/match/useLocalDriver'
import type { ZozeCard, ZozeSuit } from '../rules/zozeCards'
import { activeZozeSeat, legalPlaysForActiveSeat } from '../rules/zozeMatch'
import type { ZozeMatchState } from '../rules/zozeState'
import { type ZozeGame, type ZozeMove, type ZozeSettings, zozeGame } from './zozeGame'
import { keepMatchSummary } from './zozeMatchSummary'
import { ME } from './zozeRoster'
import { soundsOf } from './zozeSounds'

/** Taps within this time after a change are ignored. The second half of a double tap must not play a card. */
const DOUBLE_TAP_MS = 300

export const isMyDeclaration = (match: ZozeMatchState) =>
  match.phase === 'AWAITING_ZOZE_DECLARATION' && match.hakemSeat === ME

/** Returns the cards that the local player can play now. */
export const myLegalCards = (match: ZozeMatchState): readonly ZozeCard[] =>
  match.phase === 'PLAYING' && activeZozeSeat(match) === ME ? legalPlaysForActiveSeat(match) : []

function createFollower() {
  /**
   * The paused time of earlier matches at this table. It is subtracted for a rematch, because the driver counts the
   * pauses of all matches.
   */
  let waitedBeforeMs = 0
  return (moves: readonly MoveMade<ZozeGame, ZozeMove>[], { game }: PacedState<ZozeGame>, waitedMs: number) => {
    for (const { move, before } of moves) {
      for (const sound of soundsOf(move, before.match, game.match)) getSfxEngine().play(sound)
      if (move.kind === 'rematch') waitedBeforeMs = waitedMs
      const isOver = game.match.phase === 'MATCH_OVER' && before.match.phase !== 'MATCH_OVER'
      if (isOver) keepMatchSummary(game, waitedMs - waitedBeforeMs)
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
function openTable(settings?: Partial<ZozeSettings>) {
  const driver = createLocalDriver(pacedGame(zozeGame(settings)), createFollower())
  const send = (move: ZozeMove) => driver.send({ kind: 'move', move })
  const match = () => driver.read().state.game.match
  let seenAtMs = Number.NEGATIVE_INFINITY
  /**
   * Restarts the time in which taps are ignored. The time begins with the frame that shows the change, because a slow
   * phone reports the second half of a double tap only after this frame.
   */
  const awaitFrame = () => {
    seenAtMs = Number.POSITIVE_INFINITY
    afterFrame(() => {
      seenAtMs = performance.now()
    })
  }
  const actions: ZozeTableActions = {
    declare(suit) {
      if (!isMyDeclaration(match())) return
      awaitFrame()
      send({ kind: 'declare', suit })
    },
    play(card) {
      if (performance.now() - seenAtMs < DOUBLE_TAP_MS) return
      if (!myLegalCards(match()).some(({ id }) => id === card.id)) return
      awaitFrame()
      feelTap()
      send({ kind: 'play', card })
    },
    rematch() {
      if (match().phase === 'MATCH_OVER') send({ kind: 'rematch' })
    },
  }
  return { driver, actions }
}

export function useZozeMatch(settings?: Partial<ZozeSettings>) {
  const [{ driver, actions }] = useState(() => openTable(settings))
  const { state } = useLocalDriver(driver)
  return { match: state.game.match, actions }
}
