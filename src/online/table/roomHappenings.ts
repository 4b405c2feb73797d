/*
 * Compares two successive snapshots of a table and lists what happened between them, named like
 * the effects of a match. Small helpers reduce each snapshot to one comparable value, such as the
 * bid or the number of tricks, and a table of conditions turns the differences into events. No
 * state is kept, so the caller has to supply the earlier snapshot.
 */
import type { MatchEffect } from '../../engine/match/matchState'
import { isRoomMatchOver } from '../../engine/view/roomScorecard'
import type { RoomPublicSnapshot } from '../../engine/wire/roomSnapshots'

type Happening = MatchEffect['kind']

const bidOf = ({ finalBidValue, currentBid }: RoomPublicSnapshot) => finalBidValue ?? currentBid?.value
const tricksOf = ({ completedTricks, completedTrickCount }: RoomPublicSnapshot) =>
  completedTrickCount ?? completedTricks?.length ?? 0
const isScored = ({ phase }: RoomPublicSnapshot) => phase === 'CLOSED' || phase === 'INVALID_HAND'

/**
 * The hand number makes equal contracts distinct: P2 with 80 gives 'P2:80:2' in hand 2 and
 * 'P2:80:3' in hand 3, which counts as newly locked.
 */
function lockedTrump({ finalBidder, finalBidValue, handNumber }: RoomPublicSnapshot): string | null {
  return finalBidder && finalBidValue ? [finalBidder, finalBidValue, handNumber].join(':') : null
}

function hasNewCard({ currentTrick: before }: RoomPublicSnapshot, { currentTrick: now }: RoomPublicSnapshot): boolean {
  return (
    now !== undefined && now.trickNumber === before?.trickNumber && now.playedCards.length > before.playedCards.length
  )
}

/** What has happened at the table since the last state. Of the past a page that has just opened hears nothing. */
export function roomHappenings(before: RoomPublicSnapshot | null, now: RoomPublicSnapshot): Happening[] {
  if (!before) return now.phase === 'FIRST_ASKING' && !now.askHistory?.length ? ['cardDealt'] : []
  // The order of the rows is the order of the result, so a won trick comes before the scored hand
  // it completes.
  const happened: [Happening, boolean][] = [
    ['cardDealt', before.phase !== 'LOBBY' ? now.handNumber !== before.handNumber : now.phase !== 'LOBBY'],
    ['cardPlayed', hasNewCard(before, now)],
    ['trickWon', tricksOf(now) > tricksOf(before)],
    ['bidPlaced', bidOf(now) !== undefined && bidOf(now) !== bidOf(before)],
    ['trumpLocked', lockedTrump(now) !== null && lockedTrump(now) !== lockedTrump(before)],
    ['trumpRevealed', now.trumpRevealed === true && !before.trumpRevealed],
    ['handScored', isScored(now) && now.phase !== before.phase],
    ['matchOver', isRoomMatchOver(now) && !isRoomMatchOver(before)],
  ]
  return happened.flatMap(([kind, isSo]) => (isSo ? [kind] : []))
}
