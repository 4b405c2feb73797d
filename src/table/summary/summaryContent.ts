import type { ReactNode } from 'react'
import type { SeatId, Team } from '../../engine/rules/seats'

export interface SummaryHand {
  readonly number: number
  readonly bidText: string
  /** A label for the trump suit, shown beside the bid. */
  readonly trump?: { readonly text: string; readonly isRed: boolean }
  readonly note: string
  readonly pointsA: number
  readonly pointsB: number
  /** The team whose points are highlighted. */
  readonly highlightedTeam: Team | null
  readonly winner: Team
}

export interface SummaryTeam {
  readonly name: string
  /** A short name of one or two letters. */
  readonly shortName: string
  readonly players: readonly { readonly name: string; readonly seat?: SeatId }[]
  readonly score: number
  /** The team's remaining life points as a text, shown below its score. */
  readonly lifeText?: string
}

/** The statistics of one player. */
export interface SummaryPlayer {
  readonly seat: SeatId
  readonly name: string
  readonly points: number
  readonly tricks: number
  readonly bids: string
}

export interface SummaryMvp {
  readonly seat?: SeatId
  readonly name: string
  /** The name for the avatar, which shows its first letter if there is no portrait. */
  readonly avatarName: string
  readonly tag: string
  readonly before: string
  readonly highlight: string
  readonly after: string
  readonly total: number
  readonly totalLabel: string
}

/** The content of a match summary, for all games. */
export interface SummaryContent {
  /** True for sample data, which is shown if there is no match. */
  readonly isSample: boolean
  readonly eyebrow: string
  readonly heading: string
  /** Text after the heading, in a different style. */
  readonly headingAside?: ReactNode
  /** A label in the colour of a team. */
  readonly chip?: { readonly team: Team; readonly text: string }
  readonly line: string
  readonly scoreLabel: string
  readonly teams: Readonly<Record<Team, SummaryTeam>>
  readonly winner: Team | null
  /** The remaining life points of each team, shown below the score. */
  readonly lives?: readonly { readonly label: string; readonly left: number; readonly text: string }[]
  readonly mvp: SummaryMvp | null
  /** The players' statistics, sorted by points, highest first. Empty in the sample. */
  readonly players: readonly SummaryPlayer[]
  readonly hands: readonly SummaryHand[]
}

const hand = (
  number: number,
  bidText: string,
  note: string,
  pointsA: number,
  pointsB: number,
  winner: Team,
): SummaryHand => ({
  number,
  bidText,
  note,
  pointsA,
  pointsB,
  highlightedTeam: pointsA > pointsB ? 'A' : 'B',
  winner,
})

const SAMPLE_HANDS: readonly SummaryHand[] = [
  hand(1, 'P1 bid 80 · Trump ♠ closed', 'Made it · 184 captured', 184, 120, 'A'),
  hand(2, 'P4 bid 100 · Trump ♥ open', 'Missed by 12 · defenders captured 116', 116, 188, 'A'),
  hand(3, 'P2 bid 130 · Trump ♣ closed', 'Made it cleanly · 234 captured', 70, 234, 'B'),
  hand(4, 'P3 bid 90 · Trump ♦ closed', 'Made it · J♦ captured trick 7', 192, 112, 'A'),
  hand(5, 'P1 bid 120 · Trump ♠ closed', 'Made it · big J♠ swing', 224, 80, 'A'),
  hand(6, 'P1 bid 100 · Trump ♠ closed', 'Made it · clutch hand', 204, 100, 'A'),
  hand(7, 'P4 bid 100 · Trump ♥ closed', 'Missed by 4 · trump never broke', 108, 196, 'A'),
  hand(8, 'P2 bid 140 · Trump ♣ open', 'Made it · forced 9♣ capture', 60, 244, 'B'),
  hand(9, 'P1 bid 150 · Trump ♠ closed', 'Made it · season-best · 254 captured', 254, 50, 'A'),
  hand(10, 'P3 bid 80 · Trump ♦ closed', 'Made it · clinched the match', 204, 100, 'A'),
]

export const SAMPLE_SUMMARY: SummaryContent = {
  isSample: true,
  eyebrow: 'Match Mode · Best of 10',
  heading: 'MATCH SUMMARY',
  chip: { team: 'A', text: 'Sample summary view' },
  line: 'A live match summary will appear here after you finish a match.',
  scoreLabel: 'Captures',
  teams: {
    A: { name: 'TEAM A', shortName: 'A', players: [{ name: 'P1 · You' }, { name: 'P3 · Partner' }], score: 10 },
    B: { name: 'TEAM B', shortName: 'B', players: [{ name: 'P2 · Opponent' }, { name: 'P4 · Opponent' }], score: 6 },
  },
  winner: 'A',
  mvp: {
    name: 'You',
    avatarName: 'P',
    tag: 'P1 · Team A',
    before: 'Bid and made ',
    highlight: '5 of 6',
    after: ' asks. Closed-trump K♠ on hand 6 sealed it. Carried 219 captured points across the match.',
    total: 847,
    totalLabel: 'Total points captured',
  },
  players: [],
  hands: SAMPLE_HANDS,
}
