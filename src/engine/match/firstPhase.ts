import type { BID_SOURCE } from '../rules/handOutcome'
import { firstAskerAfter, type SeatId, TEAM_OF_SEAT } from '../rules/seats'
import type { RoomAskEntry } from '../wire/roomSnapshots'
import { askWindowOf, seatsToHear } from './askRights'
import { dealSecondRound } from './deal'
import { ASK_WINDOW_SEC } from './matchSettings'
import type { LocalBid } from './matchState'
import { enterPhase, type MatchStep, momentIn, openWindow, schedule, stopClock } from './matchStep'

/** Pause after a bid that no seat can beat, before the next phase. */
export const LAST_BID_PAUSE_MS = 700
export const BID_RESULT_NOTICE_MS = 3000

export function openAsking(step: MatchStep): void {
  step.match.activePlayer = firstAskerAfter(step.match.dealer)
  enterPhase(step, 'FIRST_ASK_OPEN')
  openWindow(step, ASK_WINDOW_SEC.OPENING)
}

/** Adds a bid or pass to the bidding history, with the window in which it was made. */
export function recordAsk(step: MatchStep, playerId: SeatId, action: RoomAskEntry['action']): void {
  const windowPhase = askWindowOf(step.match.phase)
  if (windowPhase) step.match.asks = [...step.match.asks, { action, playerId, windowPhase }]
}

export function announceBid(step: MatchStep, bid: LocalBid, source: BID_SOURCE): void {
  const untilMs = momentIn(step, BID_RESULT_NOTICE_MS)
  const bidderTeam = TEAM_OF_SEAT[bid.player]
  step.match.bidNotice = { bidder: bid.player, bid: bid.value, bidderTeam, source, untilMs }
  schedule(step, BID_RESULT_NOTICE_MS, 'bidNoticeEnd')
}

/** Places a bid on four cards. The caller has already validated it. */
export function placeFirstPhaseBid(step: MatchStep, bid: LocalBid): void {
  const { match } = step
  recordAsk(step, bid.player, 'ASK')
  match.firstBid = bid
  match.offers = { ...match.offers, [bid.player]: bid.trumpCard }
  step.effects.push({ kind: 'bidPlaced', seat: bid.player, value: bid.value })
  enterPhase(step, 'FIRST_OUTBID')
  if (seatsToHear(match).length > 0) {
    openWindow(step, ASK_WINDOW_SEC.FIRST_PHASE)
    return
  }
  stopClock(step)
  schedule(step, LAST_BID_PAUSE_MS, 'closeFirstPhase')
}

export function closeFirstPhase(step: MatchStep): void {
  dealSecondRound(step)
  if (step.match.firstBid) announceBid(step, step.match.firstBid, 'FIRST_4_CARDS')
}
