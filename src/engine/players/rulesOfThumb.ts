import { type Card, cardPointsOf, RANK_STRENGTH, type Suit, weakestCard } from '../rules/cards'
import { nextSeat, partnerOf } from '../rules/seats'
import type { BotView } from './botView'
import { beatsCurrentWinner, mayTrump, type TrickContext } from './trickContext'
import { isUnbeatable } from './unbeatableCards'

interface Situation {
  readonly view: BotView
  readonly context: TrickContext
  /** The cards that the bot may play. */
  readonly candidates: readonly Card[]
  /** The candidates that are not trumps, as far as the bot knows. The owner of the hidden trump card knows its suit. */
  readonly sideCards: readonly Card[]
}

/** Returns the card to play; null if the rule does not apply. */
type RuleOfThumb = (situation: Situation) => Card | null

/** The points from which a trick is worth opening the hidden trump. */
const RICH_TRICK_POINTS = 10

function mostPoints(cards: readonly Card[]): Card | null {
  return cards.reduce<Card | null>(
    (best, card) => (best && cardPointsOf(best) >= cardPointsOf(card) ? best : card),
    null,
  )
}

/**
 * While opponents may hold trumps, the bidders draw them, so that nobody can trump their other cards later. They lead an
 * unbeatable trump, or a cheap one if they have another.
 */
const drawTrumps: RuleOfThumb = ({ view, context, candidates }) => {
  const { knownTrumpSuit, cardsPlayedBySuit, knownVoids, amBidder, ownMasterIds } = context
  const trumps = candidates.filter(({ suit }) => suit === knownTrumpSuit)
  if (!amBidder || !knownTrumpSuit || trumps.length === 0) return null
  const ownTrumpCount = view.hand.filter(({ suit }) => suit === knownTrumpSuit).length
  const areTrumpsOut = cardsPlayedBySuit[knownTrumpSuit].size + ownTrumpCount < 8
  const next = nextSeat(view.selfPlayerId)
  if (!areTrumpsOut || [next, partnerOf(next)].every((seat) => knownVoids[seat].has(knownTrumpSuit))) return null
  const cheapest = weakestCard(trumps)
  const isCheap = ownTrumpCount > 1 && cardPointsOf(cheapest) < 10
  return mostPoints(trumps.filter(({ id }) => ownMasterIds.has(id))) ?? (isCheap ? cheapest : null)
}

/** An unbeatable card wins its trick now. Later, an opponent who has run out of its suit could trump it. */
const leadSureWinner: RuleOfThumb = ({ view, context, sideCards }) => {
  const next = nextSeat(view.selfPlayerId)
  const mayBeTrumped = (suit: Suit) =>
    [next, partnerOf(next)].some((opponent) => mayTrump(opponent, suit, view.hand, context))
  return mostPoints(sideCards.filter(({ id, suit }) => context.ownMasterIds.has(id) && !mayBeTrumped(suit)))
}

/** Without a sure winner, the cheapest card of the longest suit risks the least. */
const leadCheapCard: RuleOfThumb = ({ view, sideCards }) => {
  const suitLength = (card: Card) => view.hand.filter(({ suit }) => suit === card.suit).length
  return sideCards.reduce<Card | null>((best, card) => {
    if (!best) return card
    const difference =
      cardPointsOf(best) - cardPointsOf(card) ||
      suitLength(card) - suitLength(best) ||
      RANK_STRENGTH[best.rank] - RANK_STRENGTH[card.rank]
    return difference > 0 ? card : best
  }, null)
}

/** True if no player can take the trick from the partner, as far as the bot knows. */
function isPartnerSureToWin({ view, context }: Situation): boolean {
  const { currentWinnerCard, partnerId, partnerWinning, playersAfter, ledSuit, cardsPlayedBySuit } = context
  const faceDownCards = view.currentTrick.playedCards.filter(({ closed }) => closed)
  const mayNextPlayerTrump = (suit: Suit | undefined) =>
    playersAfter > 0 && suit !== undefined && mayTrump(nextSeat(view.selfPlayerId), suit, view.hand, context)
  if (faceDownCards.length > 0) {
    // Other face-down cards may turn out to be higher trumps.
    const [{ playerId, opensTrump }] = faceDownCards
    return faceDownCards.length === 1 && opensTrump === true && playerId === partnerId && !mayNextPlayerTrump(ledSuit)
  }
  if (!partnerWinning || !currentWinnerCard || mayNextPlayerTrump(currentWinnerCard.suit)) return false
  return playersAfter === 0 || isUnbeatable(currentWinnerCard, view.hand, cardsPlayedBySuit)
}

/**
 * A sure trick of the partner is the best place for points. A jack wins a trick of its own, and so does the 9 of trumps
 * once the jack has been played.
 */
const givePointsToPartner: RuleOfThumb = (situation) => {
  const { context, candidates, sideCards } = situation
  if (!isPartnerSureToWin(situation)) return null
  const gifts = candidates[0].suit === context.ledSuit ? candidates : sideCards
  const isKept = ({ rank, suit }: Card) => rank === 'J' || (rank === '9' && suit === context.knownTrumpSuit)
  return mostPoints(gifts.filter((card) => !isKept(card) && cardPointsOf(card) > 0))
}

/** A trick in which an opponent has opened the trump is lost, as a rule. */
const savePointsFromTrump: RuleOfThumb = ({ view, context, candidates }) => {
  const { playedCards } = view.currentTrick
  const isLost = playedCards.some(({ playerId, opensTrump }) => opensTrump && playerId !== context.partnerId)
  return isLost ? weakestCard(candidates) : null
}

/**
 * If only an opponent still plays, the lowest card that nobody can beat takes the trick. A partner's card that is merely
 * the best so far may be lost.
 */
const takeTrickSurely: RuleOfThumb = (situation) => {
  const { view, context, candidates } = situation
  const { ledSuit, playersAfter, ownMasterIds } = context
  if (playersAfter !== 1 || !ledSuit || isPartnerSureToWin(situation)) return null
  if (mayTrump(nextSeat(view.selfPlayerId), ledSuit, view.hand, context)) return null
  const sureWinners = candidates.filter(
    (card) => card.suit === ledSuit && ownMasterIds.has(card.id) && beatsCurrentWinner(card, context),
  )
  return sureWinners.length > 0 ? weakestCard(sureWinners) : null
}

/** A 9 that can still be beaten is not risked while opponents play after the bot. */
const keepNine: RuleOfThumb = ({ context, candidates }) => {
  const { ledSuit, playersAfter, ownMasterIds } = context
  const isBeatableNine = ({ rank, id }: Card) => rank === '9' && !ownMasterIds.has(id)
  if (playersAfter === 0 || candidates[0].suit !== ledSuit || !candidates.some(isBeatableNine)) return null
  return weakestCard(candidates)
}

/**
 * The owner of the hidden trump card opens the trump only to take a rich trick from the other team. The points that the
 * owner would throw away otherwise count, too. The other trumps stay in the hand, because they cannot win until then.
 */
const saveHiddenTrump: RuleOfThumb = ({ view, context, candidates, sideCards }) => {
  const { closedTrumpCard } = view
  if (!closedTrumpCard || candidates[0].suit === context.ledSuit) return null
  const discard = sideCards.length > 0 ? weakestCard(sideCards) : null
  const pointsAtStake = context.trickPointsSoFar + (discard ? cardPointsOf(discard) : 0)
  const isWorthOpening = !context.partnerWinning && pointsAtStake >= RICH_TRICK_POINTS
  const trumpCard = isWorthOpening && candidates.find(({ id }) => id === closedTrumpCard.id)
  return trumpCard || discard
}

/**
 * The lowest trump that wins is enough for a poor trick, and for every trick if nobody plays after the bot. Jacks and
 * nines are too good for a poor trick.
 */
const trumpCheaply: RuleOfThumb = ({ context, candidates }) => {
  const { trumpSuit, ledSuit, partnerWinning, playersAfter, trickPointsSoFar } = context
  if (!trumpSuit || partnerWinning || ledSuit === trumpSuit) return null
  const winners = candidates.filter((card) => card.suit === trumpSuit && beatsCurrentWinner(card, context))
  if (winners.length === 0) return null
  const lowest = weakestCard(winners)
  const isEnough = playersAfter === 0 || (trickPointsSoFar < RICH_TRICK_POINTS && cardPointsOf(lowest) < 20)
  return isEnough ? lowest : null
}

/** The rules for the first card of a trick. As in all lists of rules, the first one that applies decides. */
export const LEADING_RULES: readonly RuleOfThumb[] = [drawTrumps, leadSureWinner, leadCheapCard]

/**
 * The rules by which standard bots lead the first trick of a hand. If none applies, they rate their cards, and so keep
 * their jacks and nines for later.
 */
export const STANDARD_OPENING_RULES: readonly RuleOfThumb[] = [drawTrumps]

/** The rules for the other cards of a trick. */
const FOLLOWING_RULES: readonly RuleOfThumb[] = [
  savePointsFromTrump,
  givePointsToPartner,
  takeTrickSurely,
  saveHiddenTrump,
  trumpCheaply,
  keepNine,
]

/** Returns the card that a bot plays by a rule of thumb; null if it has to rate its cards. */
export function chooseByRuleOfThumb(
  leadingRules: readonly RuleOfThumb[],
  view: BotView,
  context: TrickContext,
  candidates: readonly Card[],
): Card | null {
  const sideCards = candidates.filter(({ suit }) => suit !== context.knownTrumpSuit)
  const situation = { view, context, candidates, sideCards }
  for (const rule of context.isLeading ? leadingRules : FOLLOWING_RULES) {
    const card = rule(situation)
    if (card) return card
  }
  return null
}
