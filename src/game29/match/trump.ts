/*
 * Fixes the trump of a hand from a card that the winning bidder holds, then moves the match on. A
 * first selection continues with the rest of the deal, while a reselection goes straight to the
 * first trick.
 */
import { kestaniOpenTrumpAllowed } from '../rules/bids'
import type { Card } from '../rules/cards'
import type { SeatId } from '../rules/seats'
import type { TRUMP_MODE } from '../rules/tricks'
import { dealRemaining4 } from './deal'
import { handAt, type KestaniMatchState } from './matchState'
import { startFirstTrick } from './play'

export function selectKestaniTrump(
  state: KestaniMatchState,
  seat: SeatId,
  card: Card,
  mode: TRUMP_MODE,
): KestaniMatchState {
  const { phase, currentBid, dealer } = state
  if (phase !== 'TRUMP_SELECTION' && phase !== 'TRUMP_RESELECTION')
    throw new Error(`SELECT_TRUMP in wrong phase: ${phase}`)
  if (!currentBid) throw new Error('SELECT_TRUMP: no current bid')
  if (seat !== currentBid.bidder) throw new Error(`SELECT_TRUMP: only bidder ${currentBid.bidder} can select`)
  // The card is looked up by id in the hand, so the trump suit comes from the match state and not
  // from the caller's card object.
  const trumpCard = handAt(state, seat).find(({ id }) => id === card.id)
  if (!trumpCard) throw new Error(`SELECT_TRUMP: ${card.id} not in ${seat}'s hand`)
  const mayOpen = kestaniOpenTrumpAllowed({
    dealer,
    finalBidder: seat,
    finalBid: currentBid.value,
    phase: currentBid.phase,
  })
  if (mode === 'OPEN' && !mayOpen) throw new Error('SELECT_TRUMP: OPEN mode not allowed for this bid/seat')
  // An open trump counts as revealed from the start.
  const trump = { owner: seat, suit: trumpCard.suit, mode, revealed: mode === 'OPEN' }
  const nextState = { ...state, trump, trumpCard }
  return phase === 'TRUMP_SELECTION'
    ? dealRemaining4({ ...nextState, phase: 'DEAL_REMAINING_4' })
    : startFirstTrick(nextState)
}
