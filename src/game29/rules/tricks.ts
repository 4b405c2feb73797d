import type { CertifiedTrick } from '../../engine/rules/trick'
import { kestaniCardPoints } from './cards'
import { KestaniRuleSet } from './ruleSet'
import { kestaniTeamLetter, type SeatId, type Team } from './seats'

export { hasLedSuit, isClosedTrumpCard, validateCardPlay } from '../../engine/rules/playLegality'
export type { CARD_VISIBILITY, CertifiedTrick, TRUMP_MODE, TrumpState } from '../../engine/rules/trick'
export { determineTrickWinner } from '../../engine/rules/trickWinner'

export const TRICKS_IN_HAND = 8

/** Returns the points of a trick, including its face-down cards. */
export function kestaniTrickPoints(trick: Pick<CertifiedTrick, 'playedCards'>): number {
  let points = 0
  for (const { card } of trick.playedCards) points += kestaniCardPoints(card)
  return points
}

interface TricksWon {
  readonly completedTricks: readonly CertifiedTrick[]
  /** The winners of the completed tricks, in the order of the tricks. */
  readonly trickWinners: readonly SeatId[]
  readonly team: Team
}

/** Returns the card points that a team has won, without the extra point for the last trick. */
export function kestaniTeamCardPoints({ completedTricks, trickWinners, team }: TricksWon): number {
  let points = 0
  completedTricks.forEach((trick, i) => {
    if (kestaniTeamLetter(trickWinners[i]) === team) points += kestaniTrickPoints(trick)
  })
  return points
}

export function kestaniTeamHandPoints(won: TricksWon): number {
  const hasLast =
    won.completedTricks.length === TRICKS_IN_HAND &&
    kestaniTeamLetter(won.trickWinners[TRICKS_IN_HAND - 1]) === won.team
  return kestaniTeamCardPoints(won) + (hasLast ? KestaniRuleSet.lastTrickBonus : 0)
}
