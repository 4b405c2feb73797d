/*
 * Decides when the table moves by itself and which countdown it shows. `nextPlannedMove` looks at
 * the scene first, then at the end of a hand or match, and last at the seat to act, where a bot
 * gets a delay and a human gets no planned move. `kestaniRules` scales the resulting delay and
 * passes it on with the move logic of the table.
 */
import { TRUMP_REVEAL_BANNER_MS } from '../../table/cinematics/TrumpRevealCinematic'
import type { PacedRules, PlannedMove } from '../../table/match/pacedGame'
import { type KestaniMatchState, type KestaniPhase, playerAt } from '../match/matchState'
import { activeKestaniSeat } from '../match/turns'
import { botMove } from '../players/botMove'
import { KESTANI_BOT_DELAY_MS, trickPauseMs } from '../players/botPacing'
import { SCORECARD_SECONDS } from '../view/tableView'
import { applyTableMove, type KestaniMove, type KestaniScene, type KestaniTable } from './kestaniTable'

const NEW_HAND_MS = 900
/**
 * Used for both the length of the scene and its countdown, so that they end together at a
 * `clockScale` of 1.
 */
const INVALID_HAND_SECONDS = 3
const BEFORE_SUMMARY_MS = 1100

/** The seconds of the visible countdown in each phase. Players may take longer. */
const TURN_SECONDS: Readonly<Partial<Record<KestaniPhase, number>>> = {
  BIDDING_PHASE_1: 30,
  BIDDING_PHASE_2: 30,
  TRUMP_SELECTION: 15,
  TRUMP_RESELECTION: 15,
  PLAYING: 20,
  HAND_RESOLVED: SCORECARD_SECONDS,
}

/**
 * These are functions because the pause after a trick depends on the card delay.
 */
const SCENE_MS: Readonly<Record<KestaniScene['kind'], (cardDelayMs: number) => number>> = {
  newHand: () => NEW_HAND_MS,
  trumpOpened: () => TRUMP_REVEAL_BANNER_MS,
  trickWon: trickPauseMs,
  invalidHand: () => INVALID_HAND_SECONDS * 1000,
}

/**
 * With a card delay of 1500 ms and a trick pause of 1240 ms, the bot that leads the next trick
 * waits another 260 ms.
 */
function botDelay({ phase, currentTrick, completedTricks }: KestaniMatchState, cardDelayMs: number): number {
  if (phase !== 'PLAYING') return phase.startsWith('TRUMP') ? KESTANI_BOT_DELAY_MS.TRUMP : KESTANI_BOT_DELAY_MS.BID
  // `cardDelayMs` includes the pause after a trick and the time for which a revealed trump is shown. These have already
  // passed, so they are subtracted.
  const isNextTrick = completedTricks.length > 0 && !currentTrick?.ledSuit
  if (isNextTrick) return cardDelayMs - trickPauseMs(cardDelayMs)
  const hasOpenedTrump = currentTrick?.playedCards.at(-1)?.visibility === 'CLOSED_REVEALED'
  // A card delay shorter than the banner would give a negative wait, so it stops at 0.
  return hasOpenedTrump ? Math.max(0, cardDelayMs - TRUMP_REVEAL_BANNER_MS) : cardDelayMs
}

function nextPlannedMove(table: KestaniTable, cardDelayMs: number): PlannedMove<KestaniTable, KestaniMove> | null {
  const { match, scene, isFinished } = table
  // A scene comes before everything else, since the match behind it may already be waiting for a
  // bot or for the next hand.
  if (scene) return { afterMs: SCENE_MS[scene.kind](cardDelayMs), choose: () => ({ kind: 'endScene' }) }
  if (match.phase === 'HAND_RESOLVED')
    return {
      afterMs: SCORECARD_SECONDS * 1000,
      choose: () => ({ kind: 'act', action: { type: 'ADVANCE_AFTER_HAND' } }),
    }
  // `finish` leaves the phase unchanged, so without the `isFinished` check it would be planned
  // again and again.
  if (match.phase === 'MATCH_OVER')
    return isFinished ? null : { afterMs: BEFORE_SUMMARY_MS, choose: () => ({ kind: 'finish' }) }
  const seat = activeKestaniSeat(match)
  if (!seat || !playerAt(match, seat)?.isBot) return null
  return {
    afterMs: botDelay(match, cardDelayMs),
    // The bot chooses from the table passed in when the move is due, not from the one that was
    // used for planning.
    choose: (table) => ({ kind: 'act', action: botMove(table.match, seat) }),
  }
}

function countdown({ match, scene }: KestaniTable) {
  const { phase, handIndex, activeBidder, currentTrick, completedTricks } = match
  if (scene) return scene.kind === 'invalidHand' ? { turn: scene.kind, seconds: INVALID_HAND_SECONDS } : null
  const seconds = TURN_SECONDS[phase]
  // The key changes with each card played, so every turn in a trick has its own countdown. Missing
  // values become empty text.
  const turn = [phase, handIndex, activeBidder, currentTrick?.playedCards.length, completedTricks.length].join()
  return seconds === undefined ? null : { turn, seconds }
}

interface KestaniPace {
  /** Returns the time in ms that a bot takes to play a card. */
  readonly cardDelayMs: () => number
  /** Multiplies all delays. Browser tests use values below 1. */
  readonly clockScale?: number
}

/** Returns the rules of Kestani 29, with a delay before each automatic move. */
export function kestaniRules(
  begin: () => KestaniTable,
  { cardDelayMs, clockScale = 1 }: KestaniPace,
): PacedRules<KestaniTable, KestaniMove> {
  return {
    begin,
    play: applyTableMove,
    next(table) {
      // The delay is read anew for each plan, so a changed speed applies from the next one. The
      // countdown seconds are not scaled.
      const plannedMove = nextPlannedMove(table, cardDelayMs())
      return plannedMove && { ...plannedMove, afterMs: plannedMove.afterMs * clockScale }
    },
    countdown,
    onMoveError: (error) => console.warn('[Kestani29] bot driver error:', error),
  }
}
