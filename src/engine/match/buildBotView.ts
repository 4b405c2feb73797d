import type { BotTrick, BotView } from '../players/botView'
import { firstAskerAfter, type SeatId, teamIdOfSeat } from '../rules/seats'
import type { TrickPlay } from '../rules/trick'
import type { MatchState } from './matchState'
import { standingBid } from './scoring'

function plays(cards: readonly TrickPlay[]): BotTrick['playedCards'] {
  return cards.map(({ player, card }) => ({ playerId: player, card: { ...card } }))
}

/** What the computer player of a seat may know now. */
export function buildBotView(match: Readonly<MatchState>, seat: SeatId): BotView {
  const { trump, trick, completedTricks, lifelines } = match
  const standing = standingBid(match)
  const bid = standing && {
    currentBid: { playerId: standing.player, teamId: teamIdOfSeat(standing.player), value: standing.value },
    finalBidder: standing.player,
    finalBidValue: standing.value,
    finalBidTeam: teamIdOfSeat(standing.player),
  }
  const trumpRevealed = trump?.revealed ?? false
  return {
    phase: 'PLAYING',
    selfPlayerId: seat,
    selfTeam: teamIdOfSeat(seat),
    hand: match.hands[seat].map((card) => ({ ...card })),
    dealer: match.dealer,
    firstAsker: firstAskerAfter(match.dealer),
    currentAsker: seat,
    ...bid,
    trumpRevealed,
    ...(trump && { trumpOwner: trump.owner }),
    trumpMode: trump?.mode === 'OPEN' ? 'OPEN' : 'HIDDEN',
    ...(trump?.revealed && { trumpSuit: trump.card.suit }),
    ...(trump && !trumpRevealed && trump.owner === seat && { closedTrumpCard: { ...trump.card } }),
    currentTrick: {
      trickNumber: completedTricks.length + 1,
      leader: trick[0]?.player ?? seat,
      turn: seat,
      playedCards: plays(trick).map((play, i) => (trick[i].closed ? { ...play, closed: true } : play)),
    },
    completedTrickCount: completedTricks.length,
    completedTricks: completedTricks.map(({ cards }, i) => ({
      trickNumber: i + 1,
      leader: cards[0].player,
      playedCards: plays(cards),
    })),
    matchScore: { TeamA: lifelines.A, TeamB: lifelines.B },
  }
}
