import type { SeatId } from '../../../src/engine/rules/seats'
import type { RoomPlayedCard, RoomPublicSnapshot } from '../../../src/engine/wire/roomSnapshots'
import { readPrivateSnapshot, readPublicSnapshot } from '../../../src/engine/wire/serverFrames'

const CARD_ID = /"(?:J|9|A|10|K|Q|8|7)-(?:spades|hearts|diamonds|clubs)"/g

const cardIdsIn = (value: unknown) => JSON.stringify(value ?? null).match(CARD_ID) ?? []

/**
 * Returns the hidden information that a frame reveals to a seat, or null if there is none. `before` and the player's
 * own cards contain what the seat already knows.
 */
export function findLeak(frame: unknown, seat: SeatId, before: RoomPublicSnapshot | null): string | null {
  const table = readPublicSnapshot(frame)
  const privateSnapshot = readPrivateSnapshot(frame)
  if (privateSnapshot && privateSnapshot.selfPlayerId !== seat) return `the cards of ${privateSnapshot.selfPlayerId}`
  if (privateSnapshot?.privatePeekCards?.length) {
    const isOwner = before?.trumpOwner === seat
    const trump = privateSnapshot.closedTrumpCard?.suit
    if (!isOwner || privateSnapshot.privatePeekCards.some(({ card }) => card.suit === trump)) return 'face-down cards'
  }
  if (!table) return cardIdsIn(frame).length > cardIdsIn(privateSnapshot).length ? 'cards outside a snapshot' : null

  const { currentTrick, completedTricks = [], ...rest } = table
  if (cardIdsIn(rest).length > 0) return 'cards that nobody has played'
  if (table.trumpSuit && !table.trumpRevealed) return 'the hidden trump'
  const isHidden = (play: RoomPlayedCard) => play.card && play.closed && !play.closedRevealedTrump
  const playedCards = [...(currentTrick?.playedCards ?? []), ...completedTricks.flatMap((trick) => trick.playedCards)]
  if (table.phase !== 'CLOSED' && playedCards.some(isHidden)) return 'the face of a face-down card'
  const revealing = playedCards.find((play) => play.closedRevealedTrump)
  return revealing && revealing.card?.suit !== table.trumpSuit ? 'a trump before it opens' : null
}
