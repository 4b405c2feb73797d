import type { BID_SOURCE } from '../rules/handOutcome'
import { firstAskerAfter, type SeatId, TEAM_OF_SEAT } from '../rules/seats'
import type { RoomAskEntry } from '../wire/roomSnapshots'
import { biddingWindowOf, seatsYetToBid } from './biddingRights'
import { dealSecondRound } from './deal'
import { enterPhase, type MatchDraft, schedule, startActionWindow, stopClock, timeAfter } from './matchDraft'
import { BIDDING_WINDOW_SECONDS } from './matchSettings'
import type { LocalBid } from './matchState'

/** Pause after a bid that no seat can beat, before the next phase. */
export const LAST_BID_PAUSE_MS = 700
export const BID_RESULT_NOTICE_MS = 3000

export function openBidding(step: MatchDraft): void {
  step.match.activePlayer = firstAskerAfter(step.match.dealer)
  enterPhase(step, 'FIRST_ASK_OPEN')
  startActionWindow(step, BIDDING_WINDOW_SECONDS.OPENING)
}

/** Adds a bid or pass to the bidding history, with the window in which it was made. */
export function recordAsk(step: MatchDraft, playerId: SeatId, action: RoomAskEntry['action']): void {
  const windowPhase = biddingWindowOf(step.match.phase)
  if (windowPhase) step.match.bidHistory = [...step.match.bidHistory, { action, playerId, windowPhase }]
}

export function announceBid(step: MatchDraft, bid: LocalBid, source: BID_SOURCE): void {
  const untilMs = timeAfter(step, BID_RESULT_NOTICE_MS)
  const bidderTeam = TEAM_OF_SEAT[bid.player]
  step.match.bidNotice = { bidder: bid.player, bid: bid.value, bidderTeam, source, untilMs }
  schedule(step, BID_RESULT_NOTICE_MS, 'bidNoticeEnd')
}

/**
 * Places a bid in the first round of bidding, when each player has four cards. The caller has already validated the
 * bid.
 */
export function placeFirstPhaseBid(step: MatchDraft, bid: LocalBid): void {
  const { match } = step
  recordAsk(step, bid.player, 'ASK')
  match.firstBid = bid
  match.offeredTrumpCards = { ...match.offeredTrumpCards, [bid.player]: bid.trumpCard }
  step.effects.push({ kind: 'bidPlaced', seat: bid.player, value: bid.value })
  enterPhase(step, 'FIRST_OUTBID')
  if (seatsYetToBid(match).length > 0) {
    startActionWindow(step, BIDDING_WINDOW_SECONDS.FIRST_PHASE)
    return
  }
  stopClock(step)
  schedule(step, LAST_BID_PAUSE_MS, 'closeFirstPhase')
}

export function closeFirstPhase(step: MatchDraft): void {
  dealSecondRound(step)
  if (step.match.firstBid) announceBid(step, step.match.firstBid, 'FIRST_4_CARDS')
}
