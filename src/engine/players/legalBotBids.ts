import { FIRST_PHASE_BIDS, SECOND_PHASE_BIDS } from '../rules/bids'
import { teamIdOfSeat } from '../rules/seats'
import type { BotAction } from './botActions'
import type { BotView } from './botView'

const PASS: BotAction = { type: 'PASS' }

const highestBidValue = (view: BotView) => view.currentBid?.value ?? 0

function ownTeamHoldsBid(view: BotView): boolean {
  return highestBidValue(view) > 0 && view.currentBid?.teamId === teamIdOfSeat(view.selfPlayerId)
}

/** True if the seat opens the bidding, in which case it may not pass. */
export function mustOpenBidding(view: BotView): boolean {
  return view.selfPlayerId === view.firstAsker && highestBidValue(view) === 0
}

export function legalFirstPhaseActions(view: BotView): BotAction[] {
  const bids: BotAction[] = ownTeamHoldsBid(view)
    ? []
    : FIRST_PHASE_BIDS.filter((value) => value > highestBidValue(view)).map((value) => ({ type: 'BID', value }))
  return mustOpenBidding(view) ? bids : [...bids, PASS]
}

export function legalHighAskActions(view: BotView): BotAction[] {
  return highestBidValue(view) < 120 ? [{ type: 'CALL_120' }, PASS] : [PASS]
}

export function legalCounterActions(view: BotView): BotAction[] {
  const highestBid = highestBidValue(view)
  if (highestBid < 120 || ownTeamHoldsBid(view)) return [PASS]
  const next = SECOND_PHASE_BIDS.find((value) => value > highestBid)
  return next ? [{ type: 'COUNTER_BID', value: next }, PASS] : [PASS]
}
