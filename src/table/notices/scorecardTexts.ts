import { SUIT_GLYPHS } from '../../engine/rules/cards'
import { otherTeam, TEAM_OF_SEAT, type Team } from '../../engine/rules/seats'
import { knownOfTrump } from '../../engine/view/roomScorecard'
import type { TableScorecard } from '../../engine/view/tableView'
import type { TableRuleProfile } from '../profile/tableRuleProfile'

type LifeLosses = Pick<TableRuleProfile, 'bidderLifeLossOf' | 'opponentLifeLossOf'>

interface ScorecardTexts {
  readonly headline: string
  /** Whether the viewer's team has won the hand. For spectators: whether the bid was made. */
  readonly tone: 'success' | 'failure'
  readonly bidMade: string
  readonly loss: string
}

/** Returns the number of lifelines that the losing team loses. */
export function livesLost({ bidder, bidValue, handWinnerTeam }: TableScorecard, losses: LifeLosses): number {
  const isMade = TEAM_OF_SEAT[bidder] === handWinnerTeam
  return isMade ? losses.opponentLifeLossOf(bidValue) : losses.bidderLifeLossOf(bidValue)
}

/** Returns the name of the trump card, or of its suit if the viewer does not know the card. */
export function trumpText(sc: Pick<TableScorecard, 'trumpCard'>): string {
  const known = knownOfTrump(sc)
  if (known === 'nothing') return 'a closed trump'
  const { suit, rank } = sc.trumpCard
  return known === 'card' ? `${SUIT_GLYPHS[suit]} ${rank}` : SUIT_GLYPHS[suit]
}

/** Returns the texts of a scorecard from the viewer's side. */
export function scorecardTexts(sc: TableScorecard, localTeam: Team | null, losses: LifeLosses): ScorecardTexts {
  const winner = sc.handWinnerTeam
  const isMade = TEAM_OF_SEAT[sc.bidder] === winner
  const lives = livesLost(sc, losses)
  if (sc.tricksLeft) {
    const headline = `${sc.tricksLeft} TRICKS TO GO`
    return { headline, tone: 'success', bidMade: 'Hand in play', loss: 'Nobody has won yet' }
  }
  const lossOf = (side: string) => `${side} −${lives} ${lives === 1 ? 'lifeline' : 'lifelines'}`
  const bidMade = isMade ? 'Bid made successfully' : 'Bid defeated'
  if (!localTeam) {
    const headline = `Team ${winner} wins this hand`
    return { headline, tone: isMade ? 'success' : 'failure', bidMade, loss: lossOf(`Team ${otherTeam(winner)}`) }
  }
  return localTeam === winner
    ? { headline: 'YOU WIN THIS HAND', tone: 'success', bidMade, loss: lossOf('Opponents') }
    : { headline: 'OPPONENTS WIN THIS HAND', tone: 'failure', bidMade, loss: lossOf('Your team') }
}
