import { firstAskerAfter } from '../rules/seats'
import { seatsYetToBid } from './biddingRights'
import { announceBid, BID_RESULT_NOTICE_MS, LAST_BID_PAUSE_MS, recordAsk } from './firstPhase'
import { declareInvalid, opponentsLackTrump } from './invalidHand'
import { cancelPhaseTimers, enterPhase, type MatchDraft, schedule, startActionWindow, stopClock } from './matchDraft'
import { BIDDING_WINDOW_SECONDS } from './matchSettings'
import type { LocalBid } from './matchState'

export function openHighAsk(step: MatchDraft): void {
  const { match } = step
  match.activePlayer = match.firstBid?.player ?? firstAskerAfter(match.dealer)
  enterPhase(step, 'HIGH_ASK_INITIAL')
  startActionWindow(step, BIDDING_WINDOW_SECONDS.HIGH_ASK_INITIAL)
}

/**
 * Places a bid of 120 or more, which is possible once all eight cards are dealt. The caller has already validated the
 * bid.
 */
export function placeHighBid(step: MatchDraft, bid: LocalBid): void {
  const { match } = step
  recordAsk(step, bid.player, match.highBid ? 'COUNTER_BID' : 'CALL_120')
  match.highBid = bid
  match.offeredTrumpCards = { ...match.offeredTrumpCards, [bid.player]: bid.trumpCard }
  step.effects.push({ kind: 'bidPlaced', seat: bid.player, value: bid.value })
  enterPhase(step, 'HIGH_ASK_COUNTER')
  if (seatsYetToBid(match).length > 0) {
    startActionWindow(step, BIDDING_WINDOW_SECONDS.HIGH_ASK)
    return
  }
  stopClock(step)
  schedule(step, LAST_BID_PAUSE_MS, 'closeHighAsk')
}

/** Ends the bidding: later bids and passes are rejected. */
function endBidding(step: MatchDraft): void {
  cancelPhaseTimers(step)
  stopClock(step)
  step.match.biddingClosed = true
  step.match.pick = null
}

function lockTrump(step: MatchDraft, bid: LocalBid): void {
  step.match.trump = { owner: bid.player, card: bid.trumpCard, mode: 'CLOSED', revealed: false }
  step.match.offeredTrumpCards = {}
  step.effects.push({ kind: 'trumpLocked' })
}

export function closeHighAsk(step: MatchDraft): void {
  const { match } = step
  const bid = match.highBid
  if (!bid) return
  endBidding(step)
  if (opponentsLackTrump(match, bid)) {
    declareInvalid(step, 'D3')
    return
  }
  lockTrump(step, bid)
  announceBid(step, bid, 'AFTER_8_CARDS')
  const wait = BID_RESULT_NOTICE_MS + match.settings.beforeTrumpMs
  schedule(step, wait, { kind: 'decideTrump', source: 'AFTER_8_CARDS' })
}

/** Ends the bidding if no seat has bid 120 or more. The highest bid of the first round then wins. */
export function keepFirstPhaseBid(step: MatchDraft): void {
  const { match } = step
  endBidding(step)
  if (match.firstBid) lockTrump(step, match.firstBid)
  schedule(step, match.settings.beforeTrumpMs, { kind: 'decideTrump', source: 'FIRST_4_CARDS' })
}
