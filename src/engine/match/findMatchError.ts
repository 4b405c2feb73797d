import { pointsOf, RANK_STRENGTH } from '../rules/cards'
import { CertifiedRuleSet } from '../rules/certifiedRuleSet'
import { SEATS, TEAM_OF_SEAT } from '../rules/seats'
import type { MatchUpdate } from './match'
import type { LocalHandResult, MatchState } from './matchState'

/**
 * Returns a description of an impossible match state, or null for a valid one. The checks share no code with the rules,
 * so that they also find errors in the rules.
 */
export function findMatchError({ match, effects }: Pick<MatchUpdate, 'match' | 'effects'>): string | null {
  return (
    findCardError(match) ??
    findLeadError(match) ??
    findFollowError(match) ??
    findWinnerError(match) ??
    findLifelineError(match) ??
    findResultError(match, effects)
  )
}

function findCardError(match: Readonly<MatchState>): string | null {
  const table = match.collecting ? [] : match.trick
  const playedCards = [...match.completedTricks.flatMap((trick) => trick.cards), ...table].map((play) => play.card)
  const ids = new Set(
    [...match.deck, ...SEATS.flatMap((seat) => match.hands[seat]), ...playedCards].map((card) => card.id),
  )
  const { totalCards } = CertifiedRuleSet
  return ids.size === totalCards ? null : `${ids.size} different cards instead of ${totalCards}`
}

/**
 * Checks the first card of a trick. While the trump suit is hidden, the player who has chosen it may not lead the
 * locked trump card, and may not start the first trick with any card of the trump suit. The last card of a hand may
 * always be led.
 */
function findLeadError({ trump, trick, hands, completedTricks }: Readonly<MatchState>): string | null {
  const [lead, ...others] = trick
  if (!lead || others.length > 0 || !trump || trump.revealed || trump.owner !== lead.player) return null
  const isForbiddenLead =
    lead.card.id === trump.card.id || (completedTricks.length === 0 && lead.card.suit === trump.card.suit)
  return isForbiddenLead && hands[lead.player].length > 0
    ? `${lead.player} led ${lead.card.id} under its own trump`
    : null
}

/**
 * Checks the last played card. A player who holds a card of the led suit has to play one. The locked trump card does
 * not count as such a card.
 */
function findFollowError(match: Readonly<MatchState>): string | null {
  const lastPlay = match.trick.at(-1)
  const ledSuit = match.trick[0]?.card.suit
  if (!lastPlay || lastPlay.card.suit === ledSuit) return null
  const lockedCardId = match.trump?.owner === lastPlay.player ? match.trump.card.id : null
  const couldFollow = match.hands[lastPlay.player].some((card) => card.suit === ledSuit && card.id !== lockedCardId)
  if (couldFollow) return `${lastPlay.player} played ${lastPlay.card.id} and could follow ${ledSuit}`
  const faceUp = !lastPlay.closed && !match.trump?.revealed
  return faceUp ? `${lastPlay.player} showed ${lastPlay.card.id} under a hidden trump` : null
}

/**
 * Checks the winner of the last trick. The highest card of a revealed trump suit wins; without one, the highest face-up
 * card of the led suit wins.
 */
function findWinnerError({ collecting, completedTricks, trump }: Readonly<MatchState>): string | null {
  const trick = completedTricks.at(-1)
  if (!collecting || !trick) return null
  const { cards, trumpKnown } = trick
  const trumps = cards.filter(({ card }) => trumpKnown && card.suit === trump?.card.suit)
  const followers = cards.filter(({ card, closed }) => !closed && card.suit === cards[0].card.suit)
  const [winningPlay] = (trumps.length > 0 ? trumps : followers).sort(
    (a, b) => RANK_STRENGTH[b.card.rank] - RANK_STRENGTH[a.card.rank],
  )
  return winningPlay.player === collecting ? null : `${collecting} takes the trick of ${winningPlay.player}`
}

function findLifelineError({ lifelines }: Readonly<MatchState>): string | null {
  const isValid = [lifelines.A, lifelines.B].every(
    (lifelinesLeft) => Number.isInteger(lifelinesLeft) && lifelinesLeft >= 0 && lifelinesLeft <= 10,
  )
  return isValid ? null : `lifelines ${lifelines.A}:${lifelines.B}`
}

function findResultError(match: Readonly<MatchState>, effects: MatchUpdate['effects']): string | null {
  const scoredHand = effects.find((effect) => effect.kind === 'handScored')
  if (!scoredHand) return null
  const { askA, askB, bid, bidder, winner } = scoredHand.result
  const unplayed = pointsOf(SEATS.flatMap((seat) => match.hands[seat]))
  if (askA + askB + unplayed !== CertifiedRuleSet.totalPoints) return `a hand of ${askA} + ${askB} + ${unplayed} points`
  const bidders = TEAM_OF_SEAT[bidder]
  return isWinnerCorrect(scoredHand.result, unplayed) ? null : `${winner} won a ${bid} of ${bidders} at ${askA}:${askB}`
}

/**
 * Checks the winner of a hand. To defeat the bid, the other team needs 205 points minus the bid. The bidding team wins
 * once the other team can no longer reach this number.
 */
function isWinnerCorrect({ askA, askB, bid, bidder, winner }: LocalHandResult, unplayed: number): boolean {
  const bidders = TEAM_OF_SEAT[bidder]
  const defenderPoints = bidders === 'A' ? askB : askA
  return winner === bidders ? defenderPoints + unplayed < 205 - bid : defenderPoints >= 205 - bid
}
