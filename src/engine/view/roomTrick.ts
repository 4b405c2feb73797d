import { CARD_POINTS } from '../rules/cards'
import type { CompletedTrick } from '../rules/handOutcome'
import { TEAM_OF_SEAT, type Team } from '../rules/seats'
import type { RoomPlayedCard, RoomPublicSnapshot } from '../wire/roomSnapshots'

/** Face down and not known to be a trump: it counts for nobody until the hand is over. */
const staysClosed = (played: RoomPlayedCard) => played.closed === true && played.closedRevealedTrump !== true

/** Points that the page can see a team has won. */
export function visiblePoints(snapshot: RoomPublicSnapshot, team: Team): number {
  return cardsWonBy(snapshot, team)
    .filter((played) => !staysClosed(played))
    .reduce((sum, { card }) => sum + (card ? CARD_POINTS[card.rank] : 0), 0)
}

/** The same by how the cards were played; faces that the server withholds are missing in both. */
export function pointsByManner(snapshot: RoomPublicSnapshot, team: Team): { open: number; closed: number } {
  const points = { open: 0, closed: 0 }
  for (const { card, closed } of cardsWonBy(snapshot, team)) {
    if (card) points[closed ? 'closed' : 'open'] += CARD_POINTS[card.rank]
  }
  return points
}

function cardsWonBy({ completedTricks = [] }: RoomPublicSnapshot, team: Team): RoomPlayedCard[] {
  return completedTricks.filter((trick) => TEAM_OF_SEAT[trick.winner] === team).flatMap((trick) => trick.playedCards)
}

export function countableTricks({ completedTricks = [] }: RoomPublicSnapshot): CompletedTrick[] {
  return completedTricks.map(({ winner, playedCards }) => ({
    winner,
    cards: playedCards.flatMap((played) => (played.card ? [{ card: played.card, closed: staysClosed(played) }] : [])),
  }))
}
