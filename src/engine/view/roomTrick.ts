import { CARD_POINTS } from '../rules/cards'
import type { CompletedTrick } from '../rules/handOutcome'
import { TEAM_OF_SEAT, type Team } from '../rules/seats'
import type { RoomPlayedCard, RoomPublicSnapshot } from '../wire/roomSnapshots'

/** True for a face-down card that is not known to be a trump. Its points count for no team until the hand is over. */
const isHiddenCard = (playedCard: RoomPlayedCard) =>
  playedCard.closed === true && playedCard.closedRevealedTrump !== true

/** Returns the card points that a team has won. Cards that are still hidden do not count. */
export function visiblePoints(snapshot: RoomPublicSnapshot, team: Team): number {
  return cardsWonBy(snapshot, team)
    .filter((playedCard) => !isHiddenCard(playedCard))
    .reduce((sum, { card }) => sum + (card ? CARD_POINTS[card.rank] : 0), 0)
}

/** Returns a team's points from all cards that the server has sent, split into cards played face up and face down. */
export function pointsByVisibility(snapshot: RoomPublicSnapshot, team: Team): { open: number; closed: number } {
  const points = { open: 0, closed: 0 }
  for (const { card, closed } of cardsWonBy(snapshot, team)) {
    if (card) points[closed ? 'closed' : 'open'] += CARD_POINTS[card.rank]
  }
  return points
}

function cardsWonBy({ completedTricks = [] }: RoomPublicSnapshot, team: Team): RoomPlayedCard[] {
  return completedTricks.filter((trick) => TEAM_OF_SEAT[trick.winner] === team).flatMap((trick) => trick.playedCards)
}

export function scoredTricks({ completedTricks = [] }: RoomPublicSnapshot): CompletedTrick[] {
  return completedTricks.map(({ winner, playedCards }) => ({
    winner,
    cards: playedCards.flatMap((playedCard) =>
      playedCard.card ? [{ card: playedCard.card, closed: isHiddenCard(playedCard) }] : [],
    ),
  }))
}
