import type { BotTier } from '../../engine/rules/botNames'
import { type KestaniMatchState, playerAt } from '../match/matchState'
import { legalKestaniPlays, mustPlayClosed } from '../match/turns'
import { type Card, compareRanks, kestaniCardPoints, type Suit } from '../rules/cards'
import { nextSeat, partnerSeat, type SeatId } from '../rules/seats'
import { type CertifiedTrick, kestaniTrickPoints } from '../rules/tricks'
import {
  bySuit,
  currentWinningCard,
  findSideMaster,
  highestCard,
  highestVisibleLedCard,
  isHeldByOthers,
  isMasterCard,
  isSafeOnTable,
  lowestCard,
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

/**
 * Chooses the first card of a trick: the highest card of the longest side suit in tricks 1 and 2, an unbeatable trump
 * in tricks 3 to 5 while others hold trumps, and an unbeatable side card from trick 6. If there is no such card, the
 * lowest card is played.
 */
function chooseKestaniLead(hand: readonly Card[], trumpSuit: Suit | undefined, state: KestaniMatchState): Card {
  const completedTrickCount = state.completedTricks.length
  const trumps = hand.filter((card) => card.suit === trumpSuit)
  const nonTrumps = hand.filter((card) => card.suit !== trumpSuit)
  if (completedTrickCount <= 1 && nonTrumps.length > 0)
    return highestCard(bySuit(nonTrumps).reduce((best, next) => (next.length > best.length ? next : best)))
  if (completedTrickCount >= 2 && completedTrickCount <= 4 && trumps.length > 0) {
    const highest = highestCard(trumps)
    if (isMasterCard(highest, highest.suit, state) && isHeldByOthers(highest.suit, hand, state)) return highest
  }
  const master = completedTrickCount >= 5 && trumpSuit ? findSideMaster(hand, trumpSuit, state) : undefined
  return master ?? discard(hand, trumpSuit)
}

const mostPoints = (cards: readonly Card[]): Card =>
  cards.reduce((best, next) => (kestaniCardPoints(next) > kestaniCardPoints(best) ? next : best))

/** Elite bots lead an unbeatable side card before somebody can trump it, else the lowest card. */
function chooseEliteLead(hand: readonly Card[], trumpSuit: Suit | undefined, state: KestaniMatchState): Card {
  const masters = hand.filter((card) => card.suit !== trumpSuit && isMasterCard(card, card.suit, state))
  return masters.length > 0 ? mostPoints(masters) : discard(hand, trumpSuit)
}

/** True if no player after the bot can beat this card of the bot or its partner, as far as the bot knows. */
function isSureToWin(card: Card, hand: readonly Card[], state: KestaniMatchState, seat: SeatId): boolean {
  if (state.currentTrick?.playedCards.length === 3) return true
  return isSafeOnTable(card, hand, state) && !mayTrump(nextSeat(seat), card.suit, hand, state)
}

/**
 * Returns the card with which a bot adds points to a trick that its partner surely wins; null if there is none. The 9 of
 * trumps is no gift: once the jack has been played, it wins a trick of its own.
 */
function chooseGift(
  playableCards: readonly Card[],
  hand: readonly Card[],
  state: KestaniMatchState,
  seat: SeatId,
): Card | null {
  const { currentTrick, trump } = state
  const winning = currentTrick && currentWinningCard(currentTrick)
  if (!winning || !isSureToWin(winning, hand, state, seat)) return null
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
function lowestSureWinner(
  playableCards: readonly Card[],
  hand: readonly Card[],
  state: KestaniMatchState,
  seat: SeatId,
): Card | null {
  const { currentTrick } = state
  const winning = currentTrick && currentWinningCard(currentTrick)
  if (!winning || winning.suit !== currentTrick.ledSuit || currentTrick.playedCards.length === 3) return null
  if (provisionalWinnerSeat(state) === partnerSeat(seat) && isSureToWin(winning, hand, state, seat)) return null
  const sureCards = playableCards.filter((card) => isSureToWin(card, hand, state, seat))
  return lowestCardAbove(sureCards, winning)
}

function followSuit(trick: CertifiedTrick, cards: readonly Card[], isPartnerWinning: boolean): Card {
  const isTrumped = currentWinningCard(trick)?.suit !== trick.ledSuit
  const winner = isPartnerWinning || isTrumped ? null : lowestCardAbove(cards, highestVisibleLedCard(trick))
  return winner ?? lowestCard(cards)
}

function playWithoutLedSuit(
  state: KestaniMatchState,
  playableCards: readonly Card[],
  isPartnerWinning: boolean,
  tier: BotTier,
): Card {
  const { currentTrick, trump } = state
  const discarded = discard(playableCards, trump?.suit)
  if (isPartnerWinning) return discarded
  const trumps = playableCards.filter((card) => card.suit === trump?.suit)
  if (!trump?.revealed) {
    // Casual bots open the trump only for the points on the table, even if they have to throw away a jack instead.
    const lostPoints = tier === 'Casual' ? 0 : kestaniCardPoints(discarded)
    const isTrickValuable = currentTrick !== null && kestaniTrickPoints(currentTrick) + lostPoints >= 2
    return trumps.length > 0 && isTrickValuable ? lowestCard(trumps) : discarded
  }
  const winning = currentTrick && currentWinningCard(currentTrick)
  if (trumps.length === 0 || !winning) return lowestCard(playableCards)
  if (winning.suit !== trump.suit) return lowestCard(trumps)
  // Casual bots keep their trumps, even if they have to give points to a trick that an opponent has trumped.
  const isCostly = tier !== 'Casual' && kestaniCardPoints(discarded) > 0
  return lowestCardAbove(trumps, winning) ?? (isCostly ? lowestCard(playableCards) : discarded)
}

/** Returns the card that a bot plays. Casual bots keep their points, and only elite bots lead by rules of their own. */
export function chooseKestani29Play(
  state: KestaniMatchState,
  seat: SeatId,
  tier: BotTier = 'Pro',
): KestaniPlayDecision {
  const hand = playerAt(state, seat)?.hand
  if (!hand) throw new Error(`chooseKestani29Play: ${seat} not in match`)
  const playableCards = legalKestaniPlays(state)
  if (playableCards.length === 0) throw new Error(`chooseKestani29Play: no legal plays for ${seat}`)
  const playClosed = mustPlayClosed(state, seat)
  if (playableCards.length === 1) return { card: playableCards[0], playClosed }

  const { currentTrick, trump } = state
  if (!currentTrick?.ledSuit) {
    const chooseLead = tier === 'Elite' ? chooseEliteLead : chooseKestaniLead
    return { card: chooseLead(hand, trump?.suit, state), playClosed: false }
  }
  const isPartnerWinning = provisionalWinnerSeat(state) === partnerSeat(seat)
  const gift = tier !== 'Casual' && isPartnerWinning ? chooseGift(playableCards, hand, state, seat) : null
  if (gift) return { card: gift, playClosed }
  if (playableCards[0].suit !== currentTrick.ledSuit)
    return { card: playWithoutLedSuit(state, playableCards, isPartnerWinning, tier), playClosed }
  const sureWinner = tier === 'Casual' ? null : lowestSureWinner(playableCards, hand, state, seat)
  return { card: sureWinner ?? followSuit(currentTrick, playableCards, isPartnerWinning), playClosed }
}
