import { mayBid, spokenIn, toldAskFacts } from '../match/askRights'
import type { SeatId } from '../rules/seats'
import type { RoomPublicSnapshot } from '../wire/roomSnapshots'

const PHASE_OF_WINDOW = {
  OPENING: 'FIRST_ASKING',
  FIRST_PHASE: 'FIRST_ASKING',
  HIGH_ASK_INITIAL: 'FIRST_ASKING_COMPLETE',
  HIGH_ASK: 'FIRST_ASKING_COMPLETE',
} as const

/** What the own seat may do in the running window, as the server will judge it. */
export function roomBidTurn(snapshot: RoomPublicSnapshot, mySeat: SeatId): { mayAct: boolean; canPass: boolean } {
  const window = snapshot.askTimingWindow?.phase
  if (!window || PHASE_OF_WINDOW[window] !== snapshot.phase) return { mayAct: false, canPass: false }
  const facts = toldAskFacts(snapshot, spokenIn(snapshot.askHistory ?? [], window))
  const mayAct = mayBid(facts, mySeat)
  // Who let the call window go by may still counter, but is not asked for a second pass.
  return { mayAct, canPass: mayAct && window !== 'OPENING' && !facts.highAskSkipped.has(mySeat) }
}
