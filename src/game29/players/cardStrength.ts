import type { KestaniMatchState } from '../match/matchState'
import { type Card, compareRanks, KESTANI_RANK_ORDER, type Suit } from '../rules/cards'
import type { SeatId } from '../rules/seats'
import { type CertifiedTrick, determineTrickWinner } from '../rules/tricks'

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

/** Returns the ids of the cards of a suit that have not been played, strongest first. Face-down cards count as played. */
function unplayedIds(suit: Suit, state: KestaniMatchState): string[] {
  const tricks = state.currentTrick ? [...state.completedTricks, state.currentTrick] : state.completedTricks
  const isPlayed = (id: string) =>
    tricks.some(({ playedCards }) => playedCards.some((playedCard) => playedCard.card.id === id))
  return KESTANI_RANK_ORDER.map((rank) => `${suit}-${rank}`).filter((id) => !isPlayed(id))
}

/** True if every higher card of the suit has been played. */
export function isMasterCard(card: Card, suit: Suit, state: KestaniMatchState): boolean {
  return card.id === unplayedIds(suit, state)[0]
}

/** True if another player holds a card of the suit. */
export function isHeldByOthers(suit: Suit, hand: readonly Card[], state: KestaniMatchState): boolean {
  return unplayedIds(suit, state).some((id) => !hand.some((held) => held.id === id))
}

/** True if nobody else can hold a card that beats this card on the table within its suit, as far as the bot knows. */
export function isSafeOnTable({ rank, suit }: Card, hand: readonly Card[], state: KestaniMatchState): boolean {
  const tricks = state.currentTrick ? [...state.completedTricks, state.currentTrick] : state.completedTricks
  const isSeen = (id: string) =>
    hand.some((held) => held.id === id) ||
    tricks.some(({ playedCards }) =>
      playedCards.some(({ card, visibility }) => card.id === id && visibility !== 'CLOSED_UNREVEALED'),
    )
  const strongerRanks = KESTANI_RANK_ORDER.slice(0, KESTANI_RANK_ORDER.indexOf(rank))
  return strongerRanks.every((stronger) => isSeen(`${suit}-${stronger}`))
}

/**
 * True if a player is known to lack a suit and may trump its cards. `hand` is the hand of the bot that asks. Unless it
 * holds the hidden trump card, it does not know the trump suit.
 */
export function mayTrump(seat: SeatId, suit: Suit, hand: readonly Card[], state: KestaniMatchState): boolean {
  const { trump, trumpCard, completedTricks } = state
  const lacks = (wanted: Suit) =>
    completedTricks.some(
      ({ ledSuit, playedCards }) =>
        ledSuit === wanted && playedCards.some(({ playerId, card }) => playerId === seat && card.suit !== wanted),
    )
  if (!trump || !lacks(suit)) return false
  if (!trump.revealed && !hand.some(({ id }) => id === trumpCard?.id)) return true
  return suit !== trump.suit && !lacks(trump.suit) && isHeldByOthers(trump.suit, hand, state)
}

export function findSideMaster(hand: readonly Card[], trumpSuit: Suit, state: KestaniMatchState): Card | undefined {
  return bySuit(hand.filter((card) => card.suit !== trumpSuit))
    .map(highestCard)
    .find((card) => isMasterCard(card, card.suit, state))
}

function currentTrickWinner(trick: CertifiedTrick): SeatId | null {
  try {
    return determineTrickWinner(trick)
  } catch {
    // `determineTrickWinner` throws while the trick contains no card that can win.
    return null
  }
}

export function provisionalWinnerSeat({ currentTrick }: KestaniMatchState): SeatId | null {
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
