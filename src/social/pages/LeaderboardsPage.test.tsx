// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { afterEach, expect, test } from 'vitest'
import { LeaderboardPodium } from '../leaderboards/LeaderboardPodium'
import { LeaderboardsPage } from './LeaderboardsPage'

afterEach(cleanup)
const press = (testId: string) => fireEvent.click(screen.getByTestId(testId))
const textOf = (testId: string) => screen.getByTestId(testId).textContent

test('opens a ladder and a player, and returns', () => {
  render(<LeaderboardsPage />, { wrapper: MemoryRouter })
  // The trophies ladder is not live yet, so its card cannot be pressed.
  expect(screen.getByTestId<HTMLButtonElement>('leaderboards-scope-card-trophies').disabled).toBe(true)
  press('leaderboards-scope-card-regional')
  // `textContent` joins the parts without spaces: rank 2, "Player 4", "Diamond II", rating 1924,
  // its label, and "#2". The exact values require the sample ladder to be the same on each run.
  expect(textOf('leaderboard-podium-pillar-2')).toBe('2Player 4Diamond II1924RATING#2')
  press('leaderboards-period-weekly')
  expect(screen.getByText(/^Your rank/).textContent).toBe('Your rank: #17 of 28.')

  press('leaderboards-row-self')
  const card = screen.getByTestId('player-showcase-card')
  expect(card.textContent).toContain('◆ Apprentice · Gold III')
  // Escape in a real dialog also raises a `cancel` event, which has to be sent by hand here.
  // Neither event may close the card, but a click on it does.
  fireEvent.keyDown(card, { key: 'Escape' })
  fireEvent(card, new Event('cancel', { cancelable: true }))
  expect(screen.queryByTestId('player-showcase-card'), 'Escape leaves it open').not.toBeNull()
  fireEvent.click(card)
  expect(screen.queryByTestId('player-showcase-card')).toBeNull()

  press('leaderboards-detail-back')
  press('leaderboards-scope-card-global')
  // The weekly period chosen on the regional ladder also applies to the next ladder.
  expect(screen.getByTestId('leaderboards-period-weekly').getAttribute('aria-selected'), 'the period stays').toBe(
    'true',
  )
})

test('an unoccupied podium rank is shown empty', () => {
  // With a single entry the other podium places have no player; the third shows dashes for name
  // and rating.
  render(<LeaderboardPodium entries={[{ playerId: 'a', displayName: 'Ann', rank: 1, rating: 1500 }]} />)
  expect(textOf('leaderboard-podium-pillar-3')).toBe('3——RATING#3')
})
