import { firstAskerAfter } from '../rules/seats'
import { seatsToHear } from './askRights'
import { announceBid, BID_RESULT_NOTICE_MS, LAST_BID_PAUSE_MS, recordAsk } from './firstPhase'
import { declareInvalid, opponentsLackTrump } from './invalidHand'
import { ASK_WINDOW_SEC } from './matchSettings'
import type { LocalBid } from './matchState'
import { dropPlans, enterPhase, type MatchStep, openWindow, schedule, stopClock } from './matchStep'

export function openHighAsk(step: MatchStep): void {
  const { match } = step
  match.activePlayer = match.firstBid?.player ?? firstAskerAfter(match.dealer)
  enterPhase(step, 'HIGH_ASK_INITIAL')
  openWindow(step, ASK_WINDOW_SEC.HIGH_ASK_INITIAL)
}

/** Places a call or counter on eight cards. The caller has already validated it. */
export function placeHighBid(step: MatchStep, bid: LocalBid): void {
  const { match } = step
  recordAsk(step, bid.player, match.highBid ? 'COUNTER_BID' : 'CALL_120')
  match.highBid = bid
  match.offers = { ...match.offers, [bid.player]: bid.trumpCard }
  step.effects.push({ kind: 'bidPlaced', seat: bid.player, value: bid.value })
  enterPhase(step, 'HIGH_ASK_COUNTER')
  if (seatsToHear(match).length > 0) {
    openWindow(step, ASK_WINDOW_SEC.HIGH_ASK)
    return
  }
  stopClock(step)
  schedule(step, LAST_BID_PAUSE_MS, 'closeHighAsk')
}

/** Ends the bidding: later bids and passes are rejected. */
function closeBidding(step: MatchStep): void {
  dropPlans(step)
  stopClock(step)
  step.match.biddingClosed = true
  step.match.pick = null
}

function lockTrump(step: MatchStep, bid: LocalBid): void {
  step.match.trump = { owner: bid.player, card: bid.trumpCard, mode: 'CLOSED', revealed: false }
  step.match.offers = {}
  step.effects.push({ kind: 'trumpLocked' })
}

export function closeHighAsk(step: MatchStep): void {
  const { match } = step
  const bid = match.highBid
  if (!bid) return
  closeBidding(step)
  if (opponentsLackTrump(match, bid)) {
    declareInvalid(step, 'D3')
    return
  }
  lockTrump(step, bid)
  announceBid(step, bid, 'AFTER_8_CARDS')
  const wait = BID_RESULT_NOTICE_MS + match.settings.beforeTrumpMs
  schedule(step, wait, { kind: 'decideTrump', source: 'AFTER_8_CARDS' })
}

/** Ends the bidding when no seat has called 120 or more. The highest bid made on four cards is played. */
export function keepFirstPhaseBid(step: MatchStep): void {
  const { match } = step
  closeBidding(step)
  if (match.firstBid) lockTrump(step, match.firstBid)
  schedule(step, match.settings.beforeTrumpMs, { kind: 'decideTrump', source: 'FIRST_4_CARDS' })
}
