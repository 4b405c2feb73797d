import type { BotTier } from '../../engine/rules/botNames'
import { type KestaniMatchState, playerAt } from '../match/matchState'
import { legalKestaniPlays, mustPlayClosed } from '../match/turns'
import { type Card, compareRanks, kestaniCardPoints, type Suit } from '../rules/cards'
import { nextSeat, partnerSeat, previousSeat, type SeatId } from '../rules/seats'
import type { CertifiedTrick } from '../rules/tricks'
import { type KestaniBotView, kestaniBotView } from './botView'
import {
  bySuit,
  currentWinningCard,
  estimatedTrickPoints,
  highestCard,
  highestVisibleLedCard,
  isMasterCard,
  lowestCard,
  mayOthersHold,
  mayTrump,
  provisionalWinnerSeat,
} from './cardStrength'

export interface KestaniPlayDecision {
  readonly card: Card
  /** True if the card is played face down. */
  readonly playClosed: boolean
}

/** Returns the lowest card that is not a trump; the lowest trump if there are only trumps. */
function discard(hand: readonly Card[], trumpSuit: Suit | undefined): Card {
  const nonTrumps = hand.filter((card) => card.suit !== trumpSuit)
  return lowestCard(nonTrumps.length > 0 ? nonTrumps : hand)
}

/** Returns the lowest card that is higher than `card`; null if there is none. */
function lowestCardAbove(cards: readonly Card[], card: Card | null): Card | null {
  const higherCards = card ? cards.filter(({ rank }) => compareRanks(rank, card.rank) > 0) : []
  return higherCards.length > 0 ? lowestCard(higherCards) : null
}

/** Returns the bot's cards that are no trumps, without the suits that an opponent may trump, as far as the bot knows. */
function findSafeSideCards(view: KestaniBotView): Card[] {
  const { hand, trump, seat } = view
  const opponents = [nextSeat(seat), previousSeat(seat)]
  return hand.filter(
    ({ suit }) => suit !== trump?.suit && !opponents.some((opponent) => mayTrump(opponent, suit, view)),
  )
}

/**
 * Chooses the first card of a trick: the highest card of the longest side suit in tricks 1 and 2, an unbeatable trump
 * in tricks 3 to 5 while others hold trumps, and an unbeatable side card from trick 6. If there is no such card, the
 * lowest card is played.
 */
function chooseKestaniLead(view: KestaniBotView): Card {
  const { hand, trump, completedTricks } = view
  const safeCards = findSafeSideCards(view)
  if (completedTricks.length <= 1 && safeCards.length > 0)
    return highestCard(bySuit(safeCards).reduce((best, next) => (next.length > best.length ? next : best)))
  const trumps = hand.filter((card) => card.suit === trump?.suit)
  if (completedTricks.length >= 2 && completedTricks.length <= 4 && trumps.length > 0) {
    const highest = highestCard(trumps)
    if (isMasterCard(highest, view) && mayOthersHold(highest.suit, view)) return highest
  }
  const master = completedTricks.length >= 5 ? safeCards.find((card) => isMasterCard(card, view)) : undefined
  return master ?? discard(hand, trump?.suit)
}

const mostPoints = (cards: readonly Card[]): Card =>
  cards.reduce((best, next) => (kestaniCardPoints(next) > kestaniCardPoints(best) ? next : best))

/** Elite bots lead an unbeatable side card before somebody can trump it, else the lowest card. */
function chooseEliteLead(view: KestaniBotView): Card {
  const masters = findSafeSideCards(view).filter((card) => isMasterCard(card, view))
  return masters.length > 0 ? mostPoints(masters) : discard(view.hand, view.trump?.suit)
}

/** True if no player after the bot can beat this card of the bot or its partner, as far as the bot knows. */
function isSureToWin(card: Card, view: KestaniBotView): boolean {
  if (view.currentTrick?.playedCards.length === 3) return true
  return isMasterCard(card, view) && !mayTrump(nextSeat(view.seat), card.suit, view)
}

/**
 * Returns the card with which a bot adds points to a trick that its partner surely wins; null if there is none. The 9 of
 * trumps is no gift: once the jack has been played, it wins a trick of its own.
 */
function chooseGift(playableCards: readonly Card[], view: KestaniBotView): Card | null {
  const { currentTrick, trump } = view
  const winning = currentTrick && currentWinningCard(currentTrick)
  if (!winning || !isSureToWin(winning, view)) return null
  const gifts = playableCards.filter(
    (card) =>
      card.rank !== 'J' &&
      kestaniCardPoints(card) > 0 &&
      (card.suit !== trump?.suit || (card.suit === currentTrick.ledSuit && card.rank !== '9')),
  )
  return gifts.length > 0 ? mostPoints(gifts) : null
}

/**
 * While opponents still play, the lowest card that nobody can beat takes the trick. Returns null if there is no such
 * card, or if the trick is decided already.
 */
function lowestSureWinner(playableCards: readonly Card[], view: KestaniBotView): Card | null {
  const { currentTrick, seat } = view
  const winning = currentTrick && currentWinningCard(currentTrick)
  if (!winning || winning.suit !== currentTrick.ledSuit || currentTrick.playedCards.length === 3) return null
  if (provisionalWinnerSeat(view) === partnerSeat(seat) && isSureToWin(winning, view)) return null
  const sureCards = playableCards.filter((card) => isSureToWin(card, view))
  return lowestCardAbove(sureCards, winning)
}

function followSuit(trick: CertifiedTrick, cards: readonly Card[], isPartnerWinning: boolean): Card {
  const isTrumped = currentWinningCard(trick)?.suit !== trick.ledSuit
  const winner = isPartnerWinning || isTrumped ? null : lowestCardAbove(cards, highestVisibleLedCard(trick))
  return winner ?? lowestCard(cards)
}

function playWithoutLedSuit(
  { currentTrick, trump }: KestaniBotView,
  playableCards: readonly Card[],
  isPartnerWinning: boolean,
): Card {
  const discarded = discard(playableCards, trump?.suit)
  const trumps = playableCards.filter((card) => card.suit === trump?.suit)
  if (isPartnerWinning || !currentTrick || !trump || trumps.length === 0) return discarded
  const lostPoints = kestaniCardPoints(discarded)
  const pointsAtStake = estimatedTrickPoints(currentTrick) + lostPoints
  if (!trump.revealed) return pointsAtStake >= 2 ? lowestCard(trumps) : discarded
  const winning = currentWinningCard(currentTrick)
  const winner = winning?.suit === trump.suit ? lowestCardAbove(trumps, winning) : lowestCard(trumps)
  const isJackWasted = winner?.rank === 'J' && pointsAtStake === 0
  if (winner && !isJackWasted) return winner
  // If the trick is lost, a low trump is better than points.
  return lostPoints > 0 ? lowestCard(playableCards) : discarded
}

/** Returns the card that a bot plays. Casual bots keep their points, and only elite bots lead by rules of their own. */
export function chooseKestani29Play(
  state: KestaniMatchState,
  seat: SeatId,
  tier: BotTier = 'Pro',
): KestaniPlayDecision {
  if (!playerAt(state, seat)) throw new Error(`chooseKestani29Play: ${seat} not in match`)
  const playableCards = legalKestaniPlays(state)
  if (playableCards.length === 0) throw new Error(`chooseKestani29Play: no legal plays for ${seat}`)
  const playClosed = mustPlayClosed(state, seat)
  if (playableCards.length === 1) return { card: playableCards[0], playClosed }

  const view = kestaniBotView(state, seat)
  const { currentTrick } = view
  if (!currentTrick?.ledSuit)
    return { card: tier === 'Elite' ? chooseEliteLead(view) : chooseKestaniLead(view), playClosed: false }
  const isPartnerWinning = provisionalWinnerSeat(view) === partnerSeat(seat)
  const gift = tier !== 'Casual' && isPartnerWinning ? chooseGift(playableCards, view) : null
  if (gift) return { card: gift, playClosed }
  if (playableCards[0].suit !== currentTrick.ledSuit)
    return { card: playWithoutLedSuit(view, playableCards, isPartnerWinning), playClosed }
  const sureWinner = tier === 'Casual' ? null : lowestSureWinner(playableCards, view)
  return { card: sureWinner ?? followSuit(currentTrick, playableCards, isPartnerWinning), playClosed }
}
