/*
 * Adds up the card points that each team captured, keeping face-up cards apart from face-down
 * ones. One helper picks a team's cards and another sums their points; both exported summaries by
 * team build on these. The first counts face-down cards at full value, the second reports just how
 * many there are, and its result can then be relabelled as asking and defending side. Nothing is
 * stored between calls, and an empty list of tricks gives zeros.
 */
import type { Team } from './seats'

export interface CapturedTrick {
  readonly winnerTeam: Team
  readonly cards: readonly { readonly rank: string; readonly closed: boolean }[]
}

/** The points of each rank, such as `CARD_POINTS`. Ranks that are missing are worth 0 points. */
export type PointsTable = Readonly<Record<string, number>>

export interface TrickPoints {
  readonly open: number
  readonly closed: number
  readonly total: number
}

export interface KnownPoints {
  /** Points of the face-up cards. */
  readonly known: number
  /** The number of face-down cards, whose points are unknown. */
  readonly hiddenPending: number
}

export interface AskingDefendingPoints {
  readonly askingKnown: number
  readonly askingHidden: number
  readonly defendingKnown: number
  readonly defendingHidden: number
}

function cardsWonBy(tricks: readonly CapturedTrick[], team: Team, closed: boolean) {
  return tricks
    .filter((trick) => trick.winnerTeam === team)
    .flatMap((trick) => trick.cards.filter((card) => card.closed === closed))
}

function pointsWonBy(tricks: readonly CapturedTrick[], team: Team, closed: boolean, points: PointsTable): number {
  // Without the fallback to 0, one rank missing from the table would turn the whole sum into NaN.
  return cardsWonBy(tricks, team, closed).reduce((sum, card) => sum + (points[card.rank] ?? 0), 0)
}

export function teamTrickPoints(
  tricks: readonly CapturedTrick[],
  points: PointsTable,
): { teamA: TrickPoints; teamB: TrickPoints } {
  const pointsWonByTeam = (team: Team): TrickPoints => {
    const open = pointsWonBy(tricks, team, false, points)
    const closed = pointsWonBy(tricks, team, true, points)
    return { open, closed, total: open + closed }
  }
  return { teamA: pointsWonByTeam('A'), teamB: pointsWonByTeam('B') }
}

export function knownAndHiddenPoints(
  tricks: readonly CapturedTrick[],
  points: PointsTable,
): { teamA: KnownPoints; teamB: KnownPoints } {
  // Face-down cards are counted, not valued: one open card worth 3 and two closed cards give known
  // 3 and hiddenPending 2.
  const pointsWonByTeam = (team: Team): KnownPoints => ({
    known: pointsWonBy(tricks, team, false, points),
    hiddenPending: cardsWonBy(tricks, team, true).length,
  })
  return { teamA: pointsWonByTeam('A'), teamB: pointsWonByTeam('B') }
}

export function askingDefendingPoints(
  pointsByTeam: { readonly teamA: KnownPoints; readonly teamB: KnownPoints },
  askingTeam: Team,
): AskingDefendingPoints {
  // For asking team B the pair is swapped; no points are recalculated.
  const [asking, defending] =
    askingTeam === 'A' ? [pointsByTeam.teamA, pointsByTeam.teamB] : [pointsByTeam.teamB, pointsByTeam.teamA]
  return {
    askingKnown: asking.known,
    askingHidden: asking.hiddenPending,
    defendingKnown: defending.known,
    defendingHidden: defending.hiddenPending,
  }
}
