/*
 * Derives the sounds to play from two successive snapshots of a table. The helpers pick out the
 * bid, the tricks, the contract and the played cards, and the exported function compares them
 * before and after. It keeps nothing between calls, and equal snapshots give an empty list.
 */
import type { MatchEffect } from '../../engine/match/matchState'
import { isRoomMatchOver } from '../../engine/view/roomScorecard'
import type { RoomPublicSnapshot } from '../../engine/wire/roomSnapshots'

type TableSoundEvent = MatchEffect['kind']

const bidOf = ({ finalBidValue, currentBid }: RoomPublicSnapshot) => finalBidValue ?? currentBid?.value
/**
 * The count takes precedence over the list, and without either the result is 0. When a new hand
 * resets it from 8 to 0, the comparison with > reports no won trick.
 */
const tricksOf = ({ completedTricks, completedTrickCount }: RoomPublicSnapshot) =>
  completedTrickCount ?? completedTricks?.length ?? 0
const isHandOver = ({ phase }: RoomPublicSnapshot) => phase === 'CLOSED' || phase === 'INVALID_HAND'

function lockedTrump({ finalBidder, finalBidValue, handNumber }: RoomPublicSnapshot): string | null {
  return finalBidder && finalBidValue ? [finalBidder, finalBidValue, handNumber].join(':') : null
}

/**
 * Cards are compared only within one trick. Going from trick 4 with one card to trick 5 with none
 * is false, and so is a missing trick on either side.
 */
function hasNewCard(
  { currentTrick: before }: RoomPublicSnapshot,
  { currentTrick: after }: RoomPublicSnapshot,
): boolean {
  return (
    after !== undefined &&
    after.trickNumber === before?.trickNumber &&
    after.playedCards.length > before.playedCards.length
  )
}

/**
 * Returns the sounds for the changes between two snapshots. A page that has just opened plays no sounds for past
 * events.
 */
export function roomSoundEvents(before: RoomPublicSnapshot | null, after: RoomPublicSnapshot): TableSoundEvent[] {
  // Without an earlier snapshot, only a hand that is still waiting for its first bidding entry
  // sounds like a new deal.
  if (!before) return after.phase === 'FIRST_ASKING' && !after.askHistory?.length ? ['cardDealt'] : []
  const eventConditions: [TableSoundEvent, boolean][] = [
    ['cardDealt', before.phase !== 'LOBBY' ? after.handNumber !== before.handNumber : after.phase !== 'LOBBY'],
    ['cardPlayed', hasNewCard(before, after)],
    ['trickWon', tricksOf(after) > tricksOf(before)],
    ['bidPlaced', bidOf(after) !== undefined && bidOf(after) !== bidOf(before)],
    ['trumpLocked', lockedTrump(after) !== null && lockedTrump(after) !== lockedTrump(before)],
    ['trumpRevealed', after.trumpRevealed === true && !before.trumpRevealed],
    ['handScored', isHandOver(after) && after.phase !== before.phase],
    ['matchOver', isRoomMatchOver(after) && !isRoomMatchOver(before)],
  ]
  return eventConditions.flatMap(([kind, hasHappened]) => (hasHappened ? [kind] : []))
}
