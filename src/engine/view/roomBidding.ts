import { type AskFacts, mayBid, spokenIn } from '../match/askRights'
import { firstAskerAfter, type SeatId } from '../rules/seats'
import type { RoomPublicSnapshot } from '../wire/roomSnapshots'

/** The bidding as the room's history tells it. */
export function roomAskFacts(snapshot: RoomPublicSnapshot): AskFacts | null {
  const { dealer, currentBid, askTimingWindow, askHistory = [] } = snapshot
  if (!dealer) return null
  const window = askTimingWindow?.phase ?? null
  const bid = currentBid ? { player: currentBid.playerId, value: currentBid.value } : null
  return {
    window,
    activePlayer: firstAskerAfter(dealer),
    currentBid: bid,
    highBid: bid && bid.value >= 120 ? bid : null,
    ...spokenIn(askHistory, window),
  }
}

const PHASE_OF_WINDOW = {
  OPENING: 'FIRST_ASKING',
  FIRST_PHASE: 'FIRST_ASKING',
  HIGH_ASK_INITIAL: 'FIRST_ASKING_COMPLETE',
  HIGH_ASK: 'FIRST_ASKING_COMPLETE',
} as const

/** What the own seat may do in the running window, as the server will judge it. */
export function roomBidTurn(snapshot: RoomPublicSnapshot, mySeat: SeatId): { mayAct: boolean; canPass: boolean } {
  const facts = roomAskFacts(snapshot)
  const window = facts?.window
  if (!facts || !window || PHASE_OF_WINDOW[window] !== snapshot.phase) return { mayAct: false, canPass: false }
  const mayAct = mayBid(facts, mySeat)
  // Who let the call window go by may still counter, but is not asked for a second pass.
  return { mayAct, canPass: mayAct && window !== 'OPENING' && !facts.highAskSkipped.has(mySeat) }
}
