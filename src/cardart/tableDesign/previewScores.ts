/*
 * Supplies the sample numbers and texts for the two scorecard scenes. Shared fragments are spread
 * into each outcome, so the two entries differ only in points, lives and wording.
 */
import type { PreviewScorecardProps, PreviewTeamScore } from './PreviewScorecard'

interface PreviewScore {
  /**
   * Numbers for the score bar, separate from the lives texts inside card.
   */
  lives: { teamA: number; teamB: number }
  card: Pick<PreviewScorecardProps, 'winnerLine' | 'teamA' | 'teamB' | 'meta'>
}

/**
 * as const keeps deltaKind as the literal 'zero'; widened to string, it would not fit
 * PreviewTeamScore.
 */
const UNCHANGED_LIVES = { lives: '10 · no change', deltaKind: 'zero' } as const
const TWO_LIVES_LOST = { lives: '10 → 8 ( −2 )', deltaKind: 'minus' } as const
/**
 * Team A is the bidder in both outcomes: 138 points reach the bid of 130, 92 do not.
 */
const TEAM_A: Pick<PreviewTeamScore, 'team' | 'label' | 'isBidder'> = { team: 'A', label: 'Team A', isBidder: true }
const TEAM_B: Pick<PreviewTeamScore, 'team' | 'label'> = { team: 'B', label: 'Team B' }
const SAMPLE_BID = { bid: 130, bidder: 'Team A', trump: '♠ Open' }

/** Sample content of the scorecard, for a hand that the bidding team has won and one that it has lost. */
export const PREVIEW_SCORES: Readonly<Record<PreviewScorecardProps['variant'], PreviewScore>> = {
  success: {
    lives: { teamA: 8, teamB: 6 },
    card: {
      winnerLine: 'Team A · Jonas + Orla take the round',
      teamA: { ...TEAM_A, points: 138, ...UNCHANGED_LIVES },
      teamB: { ...TEAM_B, points: 78, ...TWO_LIVES_LOST },
      meta: { ...SAMPLE_BID, result: 'Bid succeeded' },
    },
  },
  failure: {
    lives: { teamA: 6, teamB: 8 },
    card: {
      winnerLine: 'Team B · Milo + Selena take the round',
      teamA: { ...TEAM_A, points: 92, ...TWO_LIVES_LOST },
      teamB: { ...TEAM_B, points: 124, ...UNCHANGED_LIVES },
      meta: { ...SAMPLE_BID, result: 'Bid failed' },
    },
  },
}
