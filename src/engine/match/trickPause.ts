import { determineTrickWinnerCertified } from '../rules/trickWinner'
import { enterPhase, type MatchDraft, schedule, stopClock, timeAfter } from './matchDraft'

const REVEAL_CEREMONY_MS = 3000
const COLLECT_TRICK_MS = 3000

/**
 * Starts the pause after the fourth card. If a card of this trick reveals the trump suit, the reveal is shown before
 * the winner, because it may decide who wins the trick.
 */
export function beginTrickPause(step: MatchDraft): void {
  const { match } = step
  enterPhase(step, 'TRICK_PAUSE')
  stopClock(step)
  let wait = match.settings.trickPauseMs
  if (match.openingCard && match.trump) {
    wait = REVEAL_CEREMONY_MS
    match.trump = { ...match.trump, revealed: true }
    match.ceremonyEndsAtMs = timeAfter(step, wait)
    // The reveal replaces the notice that announced it.
    match.trumpNotice = null
    step.effects.push({ kind: 'trumpRevealed' })
  }
  match.trickClearsAtMs = timeAfter(step, wait + COLLECT_TRICK_MS)
  schedule(step, wait, 'resolveTrick')
}

export function resolveTrick(step: MatchDraft): void {
  const { match } = step
  const trumpKnown = match.trump?.revealed ?? false
  const winner = determineTrickWinnerCertified({
    trick: match.trick,
    trumpKnown,
    trumpCard: match.trump?.card,
    trumpOwner: match.trump?.owner,
    tricksDone: match.completedTricks.length,
  })
  match.openingCard = null
  match.ceremonyEndsAtMs = null
  match.collecting = winner
  match.completedTricks = [...match.completedTricks, { winner, cards: match.trick, trumpKnown }]
  step.effects.push({ kind: 'trickWon', seat: winner })
  schedule(step, COLLECT_TRICK_MS, 'clearTrick')
}
