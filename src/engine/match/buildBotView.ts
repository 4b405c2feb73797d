import type { BotPlayedCard, BotTrick, BotView } from '../players/botView'
import type { Card } from '../rules/cards'
import { firstAskerAfter, type SeatId, teamIdOfSeat } from '../rules/seats'
import type { TrickPlay } from '../rules/trick'
import type { MatchState } from './matchState'
import { highestBid } from './scoring'

/** Bots get copies of the cards, so that they cannot change the match. */
const copyCard = ({ id, rank, suit }: Card): Card => ({ id, rank, suit })

const copyPlay = ({ player, card }: TrickPlay): BotPlayedCard => ({ playerId: player, card: copyCard(card) })

const copyRunningPlay = (play: TrickPlay): BotPlayedCard =>
  play.closed ? { playerId: play.player, card: copyCard(play.card), closed: true } : copyPlay(play)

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
      playedCards: trick.map(copyRunningPlay),
    },
    completedTrickCount: completedTricks.length,
    completedTricks: completedTricks.map(
      ({ cards }, i): BotTrick => ({ trickNumber: i + 1, leader: cards[0].player, playedCards: cards.map(copyPlay) }),
    ),
    matchScore: { TeamA: lifelines.A, TeamB: lifelines.B },
  }
}
