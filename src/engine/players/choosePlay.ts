import { type Card, cardPointsOf, RANK_STRENGTH, weakestCard } from '../rules/cards'
import { type BotAction, fallbackBotAction } from './botActions'
import type { BotView } from './botView'
import { chooseStyledCard } from './chooseStyledCard'
import { collectPlayMemory, scoreCardMemory } from './playMemory'
import { chooseByRuleOfThumb, LEADING_RULES, STANDARD_OPENING_RULES } from './rulesOfThumb'
import { scoreCardHeuristic } from './scoreCardHeuristic'
import { analyzeTrickContext, beatsCurrentWinner, type TrickContext } from './trickContext'
import { scoreCardLookahead } from './trickLookahead'

function playOf(card: Card, legalActions: readonly BotAction[]): BotAction | undefined {
  return legalActions.find((action) => action.type === 'PLAY_CARD' && action.cardId === card.id)
}

/**
 * Returns the bot's next card play. `chooseCard` is called only if the bot has a choice between several legal cards.
 */
function choosePlay(
  view: BotView,
  legalActions: readonly BotAction[],
  chooseCard: (candidates: readonly Card[], context: TrickContext) => Card,
): BotAction | null {
  if (view.hand.length === 0) return null
  const candidates = view.hand.filter((card) => playOf(card, legalActions))
  if (candidates.length === 0) return fallbackBotAction(legalActions)
  if (candidates.length === 1) return playOf(candidates[0], legalActions) ?? null
  const context = analyzeTrickContext(view)
  return (
    playOf(chooseCard(candidates, context), legalActions) ??
    playOf(chooseStyledCard(view.hand, context.ledSuit, context.trumpSuit), legalActions) ??
    fallbackBotAction(legalActions)
  )
}

/**
 * Returns the card that the bot rates highest. Among equally rated cards, the lowest id wins, so that the order of the
 * hand has no effect.
 */
function highestScore(candidates: readonly Card[], scoreOf: (card: Card) => number): Card {
  const scoredCards = candidates.map((card) => ({ card, score: scoreOf(card) }))
  return scoredCards.reduce((best, next) => {
    const wins = next.score > best.score || (next.score === best.score && next.card.id < best.card.id)
    return wins ? next : best
  }).card
}

/** Leaves out the cards that are worth more in a later trick, unless there are no others. */
function withoutHeldBackCards(candidates: readonly Card[], context: TrickContext): readonly Card[] {
  const { isLeading, partnerWinning, playersAfter, ledSuit, knownTrumpSuit } = context
  let cards = candidates
  const holdBack = (isHeldBack: (card: Card) => boolean) => {
    const otherCards = cards.filter((card) => !isHeldBack(card))
    if (otherCards.length > 0) cards = otherCards
  }
  const isTrump = ({ suit }: Card) => suit === knownTrumpSuit
  if (isLeading || (partnerWinning && ledSuit !== knownTrumpSuit)) holdBack(isTrump)
  if (partnerWinning) holdBack((card) => card.rank === '9' && isTrump(card))
  const isJackNeedless =
    partnerWinning ||
    (playersAfter === 0 && cards.some((card) => card.rank !== 'J' && beatsCurrentWinner(card, context)))
  if (isJackNeedless) holdBack(({ rank }) => rank === 'J')
  return cards
}

export function choosePlayCasual(view: BotView, legalActions: readonly BotAction[]): BotAction | null {
  return choosePlay(view, legalActions, (candidates, context) => {
    if (context.isLeading) return weakestCard(candidates)
    const strength = (card: Card) => RANK_STRENGTH[card.rank]
    const winners = context.partnerWinning ? [] : candidates.filter((card) => beatsCurrentWinner(card, context))
    if (winners.length > 0) return winners.reduce((best, card) => (strength(card) > strength(best) ? card : best))
    const nonTrumps = candidates.filter((card) => card.suit !== context.trumpSuit)
    return (nonTrumps.length > 0 ? nonTrumps : candidates).reduce((best, card) => {
      const advantage = cardPointsOf(best) - cardPointsOf(card) || strength(card) - strength(best)
      return advantage > 0 ? card : best
    })
  })
}

export function choosePlayStandard(view: BotView, legalActions: readonly BotAction[]): BotAction | null {
  return choosePlay(view, legalActions, (candidates, context) => {
    const leadingRules = context.trickIndex === 0 ? STANDARD_OPENING_RULES : LEADING_RULES
    return (
      chooseByRuleOfThumb(leadingRules, view, context, candidates) ??
      highestScore(withoutHeldBackCards(candidates, context), (card) => scoreCardHeuristic(card, view.hand, context))
    )
  })
}

export function choosePlayElite(view: BotView, legalActions: readonly BotAction[]): BotAction | null {
  return choosePlay(view, legalActions, (candidates, context) => {
    const card = chooseByRuleOfThumb(LEADING_RULES, view, context, candidates)
    if (card) return card
    const memory = collectPlayMemory(view)
    return highestScore(
      withoutHeldBackCards(candidates, context),
      (candidate) =>
        scoreCardHeuristic(candidate, view.hand, context) +
        scoreCardMemory(candidate, context, memory, view) +
        scoreCardLookahead(candidate, view.hand, context, view),
    )
  })
}
