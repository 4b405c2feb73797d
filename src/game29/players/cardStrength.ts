import { type Card, compareRanks, KESTANI_RANK_ORDER, kestaniCardPoints, type Suit } from '../rules/cards'
import type { SeatId } from '../rules/seats'
import { type CertifiedTrick, determineTrickWinner } from '../rules/tricks'
import { isFaceDown, type KestaniBotView } from './botView'

/** Returns the card with the lowest rank. If several cards have this rank, the first one is returned. */
export const lowestCard = (cards: readonly Card[]): Card =>
  cards.reduce((best, next) => (compareRanks(next.rank, best.rank) < 0 ? next : best))

export const highestCard = (cards: readonly Card[]): Card =>
  cards.reduce((best, next) => (compareRanks(next.rank, best.rank) > 0 ? next : best))

/** Groups the cards by suit, in the order in which the suits first occur. */
export function bySuit(cards: readonly Card[]): Card[][] {
  const suits = new Set(cards.map((card) => card.suit))
  return [...suits].map((suit) => cards.filter((card) => card.suit === suit))
}

/** True if no other player can hold a stronger card of the same suit, as far as the bot knows. */
export function isMasterCard({ rank, suit }: Card, { seenIds }: KestaniBotView): boolean {
  const strongerRanks = KESTANI_RANK_ORDER.slice(0, KESTANI_RANK_ORDER.indexOf(rank))
  return strongerRanks.every((stronger) => seenIds.has(`${suit}-${stronger}`))
}

/** True if another player may hold a card of the suit. */
export const mayOthersHold = (suit: Suit, { seenIds }: KestaniBotView): boolean =>
  KESTANI_RANK_ORDER.some((rank) => !seenIds.has(`${suit}-${rank}`))

/** Estimates the points on the table. A face-down card counts as one point, about the average of the deck. */
export const estimatedTrickPoints = ({ playedCards }: CertifiedTrick): number =>
  playedCards.reduce((sum, play) => sum + (isFaceDown(play) ? 1 : kestaniCardPoints(play.card)), 0)

/** True if another player is known to lack a suit and may trump its cards. */
export function mayTrump(player: SeatId, suit: Suit, view: KestaniBotView): boolean {
  const { trump, completedTricks, seat } = view
  const lacks = (wanted: Suit) =>
    completedTricks.some(
      ({ ledSuit, playedCards }) =>
        ledSuit === wanted && playedCards.some(({ playerId, card }) => playerId === player && card.suit !== wanted),
    )
  if (!trump || !lacks(suit)) return false
  if (!trump.revealed && trump.owner !== seat) return true
  return suit !== trump.suit && !lacks(trump.suit) && mayOthersHold(trump.suit, view)
}

function currentTrickWinner(trick: CertifiedTrick): SeatId | null {
  try {
    return determineTrickWinner(trick)
  } catch {
    // `determineTrickWinner` throws while the trick contains no card that can win.
    return null
  }
}

export function provisionalWinnerSeat({ currentTrick }: KestaniBotView): SeatId | null {
  const lastPlay = currentTrick?.playedCards.at(-1)
  return currentTrick && lastPlay ? (currentTrickWinner(currentTrick) ?? lastPlay.playerId) : null
}

/** Returns the highest face-up card of the led suit. */
export function highestVisibleLedCard({ ledSuit, playedCards }: CertifiedTrick): Card | null {
  const cardsOfLedSuit = playedCards.filter(({ card, visibility }) => visibility === 'VISIBLE' && card.suit === ledSuit)
  return cardsOfLedSuit.length > 0 ? highestCard(cardsOfLedSuit.map(({ card }) => card)) : null
}

export function currentWinningCard(trick: CertifiedTrick): Card | null {
  const winner = currentTrickWinner(trick)
  return trick.playedCards.find(({ playerId }) => playerId === winner)?.card ?? null
}
