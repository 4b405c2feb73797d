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

/** A second tap that was meant for the suit just declared, or for the card just played, must not play another card. */
const DOUBLE_TAP_MS = 300

export const isMyDeclaration = (match: ZozeMatchState) =>
  match.phase === 'AWAITING_ZOZE_DECLARATION' && match.hakemSeat === ME

/** The cards that the person here may play now. */
export const myLegalCards = (match: ZozeMatchState): readonly ZozeCard[] =>
  match.phase === 'PLAYING' && activeZozeSeat(match) === ME ? legalPlaysForActiveSeat(match) : []

function createFollower() {
  /** What was waited in earlier matches: a rematch begins at the same table. */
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

/** Taps count only while the match, as it stands now, waits for them. */
function openTable(settings?: Partial<ZozeSettings>) {
  const driver = createLocalDriver(pacedGame(zozeGame(settings)), createFollower())
  const send = (move: ZozeMove) => driver.send({ kind: 'move', move })
  const match = () => driver.read().state.game.match
  let seenAtMs = Number.NEGATIVE_INFINITY
  /** Counted from the frame that shows the change: a slow phone hands the second tap over only then. */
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
