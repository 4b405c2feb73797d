import type { BotTrick, BotView } from '../players/botView'
import type { Card } from '../rules/cards'
import { firstAskerAfter, type SeatId, teamIdOfSeat } from '../rules/seats'
import type { TrickPlay } from '../rules/trick'
import type { MatchState, MatchTrick } from './matchState'
import { highestBid } from './scoring'

/** Bots get copies of the cards, so that they cannot change the match. */
const copyCard = ({ id, rank, suit }: Card): Card => ({ id, rank, suit })

/**
 * Returns a played card as this seat has seen it. When a trick is complete, face-down trumps turn up for all players;
 * if there are none, the owner of the hidden trump card may look at the face-down cards.
 */
function playAsSeen(seat: SeatId, { player, card, closed }: TrickPlay, trump: MatchState['trump'], trick?: MatchTrick) {
  const isTrumpTurnedUp = trick?.trumpKnown === true && card.suit === trump?.card.suit
  if (!closed || isTrumpTurnedUp) return { playerId: player, card: copyCard(card) }
  const hasSeenCard = player === seat || (trick?.trumpKnown === false && trump?.owner === seat)
  const opensTrump = trick === undefined && player === trump?.owner && card.id === trump.card.id
  return { playerId: player, card: hasSeenCard ? copyCard(card) : null, closed, ...(opensTrump && { opensTrump }) }
}

/** Returns everything that the bot on this seat may know now. */
export function buildBotView(match: Readonly<MatchState>, seat: SeatId): BotView {
  const { trump, trick, completedTricks, lifelines } = match
  const bid = highestBid(match)
  const trumpRevealed = trump?.revealed ?? false
  return {
    phase: 'PLAYING',
    selfPlayerId: seat,
    selfTeam: teamIdOfSeat(seat),
    hand: match.hands[seat].map(copyCard),
    dealer: match.dealer,
    firstAsker: firstAskerAfter(match.dealer),
    currentAsker: seat,
    currentBid: bid ? { playerId: bid.player, teamId: teamIdOfSeat(bid.player), value: bid.value } : undefined,
    finalBidder: bid?.player,
    finalBidValue: bid?.value,
    finalBidTeam: bid ? teamIdOfSeat(bid.player) : undefined,
    trumpRevealed,
    trumpOwner: trump?.owner,
    trumpMode: trump?.mode === 'OPEN' ? 'OPEN' : 'HIDDEN',
    trumpSuit: trump?.revealed ? trump.card.suit : undefined,
    closedTrumpCard: trump && !trumpRevealed && trump.owner === seat ? copyCard(trump.card) : undefined,
    currentTrick: {
      trickNumber: completedTricks.length + 1,
      leader: trick[0]?.player ?? seat,
      turn: seat,
      playedCards: trick.map((play) => playAsSeen(seat, play, trump)),
    },
    completedTrickCount: completedTricks.length,
    completedTricks: completedTricks.map(
      (completedTrick, i): BotTrick => ({
        trickNumber: i + 1,
        leader: completedTrick.cards[0].player,
        playedCards: completedTrick.cards.map((play) => playAsSeen(seat, play, trump, completedTrick)),
      }),
    ),
    matchScore: { TeamA: lifelines.A, TeamB: lifelines.B },
  }
}
