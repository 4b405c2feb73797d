import type { PreviewScorecardProps, PreviewTeamScore } from './PreviewScorecard'

interface PreviewScore {
  lives: { teamA: number; teamB: number }
  card: Pick<PreviewScorecardProps, 'winnerLine' | 'teamA' | 'teamB' | 'meta'>
}

const KEPT = { lives: '10 · no change', deltaKind: 'zero' } as const
const LOST = { lives: '10 → 8 ( −2 )', deltaKind: 'minus' } as const
const TEAM_A: Pick<PreviewTeamScore, 'team' | 'label' | 'isBidder'> = { team: 'A', label: 'Team A', isBidder: true }
const TEAM_B: Pick<PreviewTeamScore, 'team' | 'label'> = { team: 'B', label: 'Team B' }
const META = { bid: 130, bidder: 'Team A', trump: '♠ Open' }

/** Two sample results: the bidding team wins one hand and loses the other. */
export const PREVIEW_SCORES: Readonly<Record<PreviewScorecardProps['variant'], PreviewScore>> = {
  success: {
    lives: { teamA: 8, teamB: 6 },
    card: {
      winnerLine: 'Team A · Jonas + Orla take the round',
      teamA: { ...TEAM_A, points: 138, ...KEPT },
      teamB: { ...TEAM_B, points: 78, ...LOST },
      meta: { ...META, result: 'Bid succeeded' },
    },
  },
  failure: {
    lives: { teamA: 6, teamB: 8 },
    card: {
      winnerLine: 'Team B · Milo + Selena take the round',
      teamA: { ...TEAM_A, points: 92, ...LOST },
      teamB: { ...TEAM_B, points: 124, ...KEPT },
      meta: { ...META, result: 'Bid failed' },
    },
  },
}
