import { cards } from '../rules/cards.fixture'
import { firstAskerAfter, type SeatId, teamIdOfSeat } from '../rules/seats'
import type { BotTrick, BotView } from './botView'

/** Builds a trick from its leader and the cards in play order: `trick('P1', 'K♠ J♠')`. */
export function trick(leader: SeatId, plays: string): BotTrick {
  let playerId = leader
  const playedCards = cards(plays).map((card) => {
    const play = { playerId, card }
    playerId = firstAskerAfter(playerId)
    return play
  })
  return { trickNumber: 1, leader, playedCards }
}

/** Builds what the bot on a seat can see. By default P1 has bid 60, and the trump suit is hidden. */
export function botView(seat: SeatId, hand: string, change: Partial<BotView> = {}): BotView {
  return {
    phase: 'PLAYING',
    selfPlayerId: seat,
    selfTeam: teamIdOfSeat(seat),
    hand: cards(hand),
    dealer: 'P4',
    firstAsker: 'P1',
    currentAsker: seat,
    currentBid: { playerId: 'P1', teamId: 'TeamA', value: 60 },
    finalBidder: 'P1',
    finalBidValue: 60,
    finalBidTeam: 'TeamA',
    trumpRevealed: false,
    currentTrick: trick(seat, ''),
    completedTrickCount: change.completedTricks?.length ?? 0,
    completedTricks: [],
    matchScore: { TeamA: 10, TeamB: 10 },
    ...change,
  }
}
