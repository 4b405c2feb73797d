import { SUIT_GLYPHS } from '../../engine/rules/cards'
import { otherTeam, TEAM_OF_SEAT, type Team } from '../../engine/rules/seats'
import { trumpKnowledge } from '../../engine/view/roomScorecard'
import type { TableScorecard } from '../../engine/view/tableView'
import type { TableRuleProfile } from '../profile/tableRuleProfile'

type LifeLosses = Pick<TableRuleProfile, 'bidderLifeLossOf' | 'opponentLifeLossOf'>

interface ScorecardTexts {
  readonly headline: string
  /**
   * "success" if the viewer's team has won the hand. For spectators: "success" if the bidding team has reached its bid.
   */
  readonly tone: 'success' | 'failure'
  readonly bidMade: string
  readonly loss: string
}

/** Returns the number of lifelines that the losing team loses. */
export function livesLost({ bidder, bidValue, handWinnerTeam }: TableScorecard, losses: LifeLosses): number {
  const isMade = TEAM_OF_SEAT[bidder] === handWinnerTeam
  return isMade ? losses.opponentLifeLossOf(bidValue) : losses.bidderLifeLossOf(bidValue)
}

/** Returns a text for what the viewer knows of the trump card: suit and rank, only the suit, or "a closed trump". */
export function trumpText(scorecard: Pick<TableScorecard, 'trumpCard'>): string {
  const trumpDetail = trumpKnowledge(scorecard)
  if (trumpDetail === 'nothing') return 'a closed trump'
  const { suit, rank } = scorecard.trumpCard
  return trumpDetail === 'card' ? `${SUIT_GLYPHS[suit]} ${rank}` : SUIT_GLYPHS[suit]
}

/** Returns the texts of a scorecard from the viewer's side. */
export function scorecardTexts(scorecard: TableScorecard, localTeam: Team | null, losses: LifeLosses): ScorecardTexts {
  const winner = scorecard.handWinnerTeam
  const isMade = TEAM_OF_SEAT[scorecard.bidder] === winner
  const lives = livesLost(scorecard, losses)
  if (scorecard.tricksLeft) {
    const headline = `${scorecard.tricksLeft} TRICKS TO GO`
    return { headline, tone: 'success', bidMade: 'Hand in play', loss: 'Nobody has won yet' }
  }
  const lossText = (teamName: string) => `${teamName} −${lives} ${lives === 1 ? 'lifeline' : 'lifelines'}`
  const bidMade = isMade ? 'Bid made successfully' : 'Bid defeated'
  if (!localTeam) {
    const headline = `Team ${winner} wins this hand`
    return { headline, tone: isMade ? 'success' : 'failure', bidMade, loss: lossText(`Team ${otherTeam(winner)}`) }
  }
  return localTeam === winner
    ? { headline: 'YOU WIN THIS HAND', tone: 'success', bidMade, loss: lossText('Opponents') }
    : { headline: 'OPPONENTS WIN THIS HAND', tone: 'failure', bidMade, loss: lossText('Your team') }
}
