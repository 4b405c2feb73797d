import { mayBid, publicBiddingFacts, seatsThatActed } from '../match/biddingRights'
import type { SeatId } from '../rules/seats'
import type { RoomPublicSnapshot } from '../wire/roomSnapshots'

const PHASE_OF_WINDOW = {
  OPENING: 'FIRST_ASKING',
  FIRST_PHASE: 'FIRST_ASKING',
  HIGH_ASK_INITIAL: 'FIRST_ASKING_COMPLETE',
  HIGH_ASK: 'FIRST_ASKING_COMPLETE',
} as const

/** Returns what the player's seat may do in the current bidding window, by the same rules as the server. */
export function roomBidTurn(snapshot: RoomPublicSnapshot, mySeat: SeatId): { mayAct: boolean; canPass: boolean } {
  const window = snapshot.askTimingWindow?.phase
  if (!window || PHASE_OF_WINDOW[window] !== snapshot.phase) return { mayAct: false, canPass: false }
  const biddingFacts = publicBiddingFacts(snapshot, seatsThatActed(snapshot.askHistory ?? [], window))
  const mayAct = mayBid(biddingFacts, mySeat)
  // A player who passed in the window `HIGH_ASK_INITIAL` may still outbid the other team in the next window, but cannot
  // pass a second time.
  return { mayAct, canPass: mayAct && window !== 'OPENING' && !biddingFacts.highAskSkipped.has(mySeat) }
}
