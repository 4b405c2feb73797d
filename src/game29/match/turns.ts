import { KESTANI_BIDS } from '../rules/bids'
import type { Card } from '../rules/cards'
import { kestaniTeamOf, nextSeat, type SeatId } from '../rules/seats'
import { hasLedSuit } from '../rules/tricks'
import { handAt, type KestaniMatchState } from './matchState'

/** Returns the seat that has to act; null if the match is not waiting for a player. */
export function activeKestaniSeat(state: KestaniMatchState): SeatId | null {
  switch (state.phase) {
    case 'BIDDING_PHASE_1':
    case 'BIDDING_PHASE_2':
      return state.activeBidder
    case 'TRUMP_SELECTION':
    case 'TRUMP_RESELECTION':
      return state.currentBid?.bidder ?? null
    case 'PLAYING': {
      if (!state.currentTrick) return null
      const lastPlay = state.currentTrick.playedCards.at(-1)
      return lastPlay ? nextSeat(lastPlay.playerId) : state.currentLeaderSeat
    }
    default:
      return null
  }
}

/** Returns the cards that the active seat may play. `mustPlayClosed` tells whether they have to be played face down. */
export function legalKestaniPlays(state: KestaniMatchState): readonly Card[] {
  const seat = state.phase === 'PLAYING' ? activeKestaniSeat(state) : null
  if (!seat || !state.currentTrick) return []
  const { trickNumber, ledSuit } = state.currentTrick
  const hand = handAt(state, seat)
  const { trump } = state
  const keepsTrumpBack = trickNumber === 1 && trump?.owner === seat && trump.mode === 'HIDDEN' && !trump.revealed
  if (!ledSuit && !keepsTrumpBack) return hand
  const playableCards = hand.filter(({ suit }) => (ledSuit ? suit === ledSuit : suit !== trump?.suit))
  return playableCards.length > 0 ? playableCards : hand
}

export function kestaniLegalBids(state: KestaniMatchState): readonly number[] {
  const { phase, bidPhase, currentBid, activeBidder } = state
  if (phase !== 'BIDDING_PHASE_1' && phase !== 'BIDDING_PHASE_2') return []
  const ladder = KESTANI_BIDS[bidPhase]
  if (!currentBid) return ladder
  if (activeBidder && kestaniTeamOf(activeBidder) === currentBid.teamId) return []
  return ladder.filter((value) => value > currentBid.value)
}

/** True if the seat has to play face down: it cannot follow suit and the trump is still hidden. */
export function mustPlayClosed(state: KestaniMatchState, seat: SeatId): boolean {
  const { phase, currentTrick, trump } = state
  if (phase !== 'PLAYING' || !trump || !currentTrick?.ledSuit) return false
  return !trump.revealed && !hasLedSuit(handAt(state, seat), currentTrick.ledSuit)
}
