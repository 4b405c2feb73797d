/*
 * Estimates, for one card that the bot could play, what the trick will be worth and which side
 * will take it. The card is placed into the current trick, then a reply is predicted for each seat
 * that plays later, and a reply that wins can become the card to beat for the next seat. The
 * points gathered on the way count for the card if the bot's team ends up ahead, and against it
 * otherwise.
 */
import { buildDeck, type Card, cardPointsOf, deckCardId, type Suit, weakestCard } from '../rules/cards'
import { nextSeat, type SeatId, teamIdOfSeat } from '../rules/seats'
import { botCardBeats } from './botCardBeats'
import type { BotView } from './botView'
import { beatsCurrentWinner, type TrickContext } from './trickContext'

export interface SeatPrediction {
  readonly card: Card | null
  readonly canBeat: boolean
}

/** Returns the seats that play to the current trick after the bot, in play order. */
export function seatsStillToPlay(view: BotView): SeatId[] {
  const { leader, playedCards } = view.currentTrick
  const order = [leader]
  while (order.length < 4) order.push(nextSeat(order[order.length - 1]))
  // If P4 leads and the bot is P1, the order is P4, P1, P2, P3, so P2 and P3 remain.
  return order
    .slice(order.indexOf(view.selfPlayerId) + 1)
    .filter((seat) => !playedCards.some((play) => play.playerId === seat))
}

const DECK: readonly Card[] = buildDeck()

/**
 * Predicts the card of a player who plays after the bot: the strongest that this player might hold, or the weakest if
 * none can win the trick.
 */
export function predictSeatResponse(
  seat: SeatId,
  ledSuit: Suit | undefined,
  bestSoFar: Card | undefined,
  trumpSuit: Suit | undefined,
  trumpRevealed: boolean,
  context: TrickContext,
  hand: readonly Card[],
): SeatPrediction {
  // The hand may hold cards with ids from the game server, so they are converted to deck ids
  // before the comparison with `DECK`.
  const ownCardIds = new Set(hand.map(deckCardId))
  const voids = context.knownVoids[seat]
  const possibleCards = DECK.filter(
    (card) => !voids.has(card.suit) && !context.publicSeenIds.has(card.id) && !ownCardIds.has(card.id),
  )
  const cardsOfLedSuit = possibleCards.filter((card) => card.suit === ledSuit)
  // A seat that might still hold the led suit is assumed to follow it. Without a led suit nothing
  // matches, and all possible cards stay candidates.
  const candidates = cardsOfLedSuit.length > 0 ? cardsOfLedSuit : possibleCards
  if (candidates.length === 0) return { card: null, canBeat: false }

  const beats = (a: Card, b: Card) => botCardBeats(a, b, ledSuit, trumpSuit, trumpRevealed)
  const winner =
    bestSoFar &&
    candidates.reduce<Card | null>(
      (bestWinner, card) => (beats(card, bestSoFar) && (!bestWinner || beats(card, bestWinner)) ? card : bestWinner),
      null,
    )
  if (winner) return { card: winner, canBeat: true }
  return { card: weakestCard(candidates), canBeat: false }
}

/** Returns the part of an elite bot's card rating that depends on which team will probably win the trick. */
export function scoreCardLookahead(card: Card, hand: readonly Card[], context: TrickContext, view: BotView): number {
  const { trumpSuit, trumpRevealed, partnerId } = context
  // While the trump is hidden no seats are looked at, so the rating is 0, as it is when the bot
  // plays last.
  const laterSeats = trumpRevealed ? seatsStillToPlay(view) : []
  if (laterSeats.length === 0) return 0
  const ownSeat = view.selfPlayerId
  const isOwnSide = (seat: SeatId | undefined) => seat === ownSeat || seat === partnerId
  const takesLead = !context.currentWinnerCard || beatsCurrentWinner(card, context)
  const ledSuit = context.ledSuit ?? card.suit

  let bestCard = takesLead ? card : context.currentWinnerCard
  let bestSeat = takesLead ? ownSeat : context.currentWinnerPlayerId
  let trickValue = context.trickPointsSoFar + cardPointsOf(card)
  for (const seat of laterSeats) {
    const predicted = predictSeatResponse(seat, ledSuit, bestCard, trumpSuit, trumpRevealed, context, hand)
    if (!predicted.card) continue
    trickValue += cardPointsOf(predicted.card)
    // A partner's higher card does not replace a lead that the bot's side already has, but its
    // points are still added above.
    if (predicted.canBeat && !(seat === partnerId && isOwnSide(bestSeat))) {
      bestCard = predicted.card
      bestSeat = seat
    }
  }
  if (bestSeat && teamIdOfSeat(bestSeat) === context.myTeam) return 0.45 * trickValue
  // Losing a J, 9, A or 10 costs extra: a J in a trick worth 41 gives -12.3 - 10.5 = -22.8.
  return -0.3 * trickValue - (cardPointsOf(card) >= 10 ? 0.35 * cardPointsOf(card) : 0)
}
