// @vitest-environment happy-dom
import { cleanup, render, screen } from '@testing-library/react'
import { afterEach, expect, it } from 'vitest'
import type { TableTrump } from '../../engine/view/tableView'
import { HudPhaseChip } from './HudPhaseChip'
import { HudTeamScoreChip } from './HudTeamScoreChip'
import { BiddingTeamRequirementChip, NonBiddingTeamRequirementChip } from './TeamRequirementChip'

// The tests share one document, so a chip left mounted by an earlier case would make getByTestId
// find two matches and throw.
afterEach(cleanup)

/**
 * Base value for the rows below, which spread it and override only the fields their case needs.
 * The suit stays null while the trump is closed and unrevealed.
 */
const closedTrump: TableTrump = { owner: 'P2', card: null, suit: null, mode: 'CLOSED', revealed: false }

// The first column only fills in the test title. Mode alone does not decide the text: a trump
// still in CLOSED mode shows its suit once revealed is true.
it.each<[string, TableTrump | null, string]>([
  ['before the bidding', null, '—'],
  ['while it is closed', closedTrump, '— (closed)'],
  ['once it is revealed', { ...closedTrump, revealed: true, suit: 'hearts' }, '♥'],
  ['when it is open', { ...closedTrump, mode: 'OPEN', suit: 'clubs' }, '♣'],
])('shows the trump %s', (_, trump, text) => {
  render(<HudPhaseChip bid={null} trump={trump} trickNo={0} totalTricks={8} />)
  expect(screen.getByTestId('chip-trump').textContent).toBe(`Trump${text}`)
  // No trick has begun at trickNo 0, so a dash appears and the total of 8 stays out of the text.
  expect(screen.getByTestId('chip-trick').textContent).toBe('Trick—')
})

it('each lifeline has a light, and teams are named from the viewer’s side', () => {
  const score = { handPoints: 0, matchPoints: 7, lifelines: 7 }
  const { container, rerender } = render(<HudTeamScoreChip side="left" team="A" localTeam="B" score={score} />)
  // Team A is the opposing side for a viewer in team B. The label and the number are separate text
  // that textContent joins without a space.
  expect(container.textContent).toBe('THEM7')
  expect(container.querySelectorAll('.pt-pip')).toHaveLength(10)
  // Ten pips are drawn whatever the score, and 7 lifelines light seven of them.
  expect(container.querySelectorAll('.pt-pip--lit')).toHaveLength(7)
  // Without localTeam there is no viewer's side, so the chip falls back to the team's letter.
  rerender(<HudTeamScoreChip side="left" team="A" score={score} />)
  expect(container.textContent).toBe('A7')
})

it('each team sees its own target', () => {
  const figures = { secured: 0, remaining: 0 }
  render(
    <>
      <BiddingTeamRequirementChip model={{ ...figures, target: 190, biddingTeam: 'A' }} localTeam="A" />
      <NonBiddingTeamRequirementChip model={{ ...figures, target: 115, nonBiddingTeam: 'B' }} localTeam="A" />
    </>,
  )
  // The status is found by its accessible name, which fixes the sentence a screen reader gets.
  // Dataset values are strings, hence 'true' and not a boolean.
  expect(screen.getByRole('status', { name: 'Your target: 190 points to win the hand.' }).dataset.viewerTeam).toBe(
    'true',
  )
  expect(screen.getByTestId('non-bidding-team-requirement-title').textContent).toBe('OPPONENT TARGET')
})
