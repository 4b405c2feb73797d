import { type Card, cardPointsOf, RANK_STRENGTH, type Suit, weakestCard } from '../rules/cards'
import { nextSeat } from '../rules/seats'
import type { BotView } from './botView'
import { mayTrump, type TrickContext } from './trickContext'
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

/** While others hold trumps, the bidders lead unbeatable ones, so that nobody can trump their other cards later. */
const drawTrumps: RuleOfThumb = ({ view, context, candidates }) => {
  const { trumpSuit, trumpsRemaining, amBidder, ownMasterIds } = context
  const areTrumpsOut = trumpsRemaining > view.hand.filter(({ suit }) => suit === trumpSuit).length
  if (!amBidder || !areTrumpsOut) return null
  return mostPoints(candidates.filter(({ suit, id }) => suit === trumpSuit && ownMasterIds.has(id)))
}

/** An unbeatable card wins its trick now. Later, a player who has run out of its suit could trump it. */
const leadUnbeatableCard: RuleOfThumb = ({ context, sideCards }) =>
  mostPoints(sideCards.filter(({ id }) => context.ownMasterIds.has(id)))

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

/** A sure trick of the partner is the best place for a 9, ace or 10. A jack wins a trick of its own. */
const givePointsToPartner: RuleOfThumb = (situation) => {
  const { context, candidates, sideCards } = situation
  if (!isPartnerSureToWin(situation)) return null
  const gifts = candidates[0].suit === context.ledSuit ? candidates : sideCards
  return mostPoints(gifts.filter((card) => card.rank !== 'J' && cardPointsOf(card) >= 10))
}

/**
 * The owner of the hidden trump card opens the trump only to take a rich trick from the other team. The other trumps
 * stay in the hand, because they cannot win until then.
 */
const saveHiddenTrump: RuleOfThumb = ({ view, context, candidates, sideCards }) => {
  const { closedTrumpCard } = view
  if (!closedTrumpCard || candidates[0].suit === context.ledSuit) return null
  const isWorthOpening = !context.partnerWinning && context.trickPointsSoFar >= RICH_TRICK_POINTS
  const trumpCard = isWorthOpening && candidates.find(({ id }) => id === closedTrumpCard.id)
  return trumpCard || (sideCards.length > 0 ? weakestCard(sideCards) : null)
}

/** The rules of a bot level. The first rule that applies decides. */
interface RulesOfThumb {
  /** Rules for the first card of a trick. */
  readonly lead: readonly RuleOfThumb[]
  /** Rules for the other cards of a trick. */
  readonly follow: readonly RuleOfThumb[]
}

export const STANDARD_RULES: RulesOfThumb = { lead: [], follow: [givePointsToPartner, saveHiddenTrump] }
export const ELITE_RULES: RulesOfThumb = {
  lead: [drawTrumps, leadUnbeatableCard, leadCheapCard],
  follow: [givePointsToPartner, saveHiddenTrump],
}

/** Returns the card that a bot plays by a rule of thumb; null if it has to rate its cards. */
export function chooseByRuleOfThumb(
  { lead, follow }: RulesOfThumb,
  view: BotView,
  context: TrickContext,
  candidates: readonly Card[],
): Card | null {
  const knownTrumpSuit: Suit | undefined = context.trumpSuit ?? view.closedTrumpCard?.suit
  const sideCards = candidates.filter(({ suit }) => suit !== knownTrumpSuit)
  const situation = { view, context, candidates, sideCards }
  for (const rule of context.isLeading ? lead : follow) {
    const card = rule(situation)
    if (card) return card
  }
  return null
}
