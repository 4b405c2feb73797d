// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import type { TableSeat } from '../../engine/view/tableView'
import { PlayerSeat } from './PlayerSeat'

// Removes the rendered seat, since the tests look up the same test ids again and would otherwise
// find several.
afterEach(cleanup)

/**
 * The base for the other seats in these tests. Its 8 cards are more than the five backs that are
 * shown, which lets the first test check the limit.
 */
const opponent: TableSeat = {
  id: 'P2',
  position: 'right',
  team: 'B',
  name: 'riverstone',
  initial: 'R',
  isLocalPlayer: false,
  isBot: false,
  isDealer: false,
  isLeader: false,
  isActive: false,
  cardCount: 8,
  capturedTrickCount: 0,
}
/**
 * Keeps the 8 cards of the opponent, so missing card backs are due to `isLocalPlayer` and not to
 * an empty hand. The name and the initial `R` carry over as well.
 */
const mySeat: TableSeat = { ...opponent, id: 'P1', position: 'bottom', team: 'A', isLocalPlayer: true, playerLevel: 4 }

const backs = (container: HTMLElement) => container.querySelectorAll('.pt-seat-cards__back').length

it('other seats show at most five card backs, the player’s own seat none', () => {
  const { container, rerender } = render(<PlayerSeat seat={opponent} />)
  expect(backs(container)).toBe(5)
  // Kept for comparison by identity after the count drops from 8 to 3.
  const firstCardBack = container.querySelector('.pt-seat-cards__back')
  rerender(<PlayerSeat seat={{ ...opponent, cardCount: 3 }} />)
  expect(backs(container)).toBe(3)
  // A card that remains in the hand keeps its element, so its deal animation does not run again.
  expect(container.querySelector('.pt-seat-cards__back')).toBe(firstCardBack)
  rerender(<PlayerSeat seat={mySeat} />)
  expect(backs(container)).toBe(0)
  expect(screen.getByTestId('seat-P1-level-chip').textContent).toBe('Lv. 4')
})

it('names the bot that has taken over a seat, and marks its last seconds as urgent', () => {
  // Three seconds is the last value that counts as urgent; the next render with 4 checks the other
  // side of that limit. An inactive seat shows no seconds, although `timerSeconds` is still set.
  const takenOverSeat: TableSeat = { ...opponent, botTookOver: true, isActive: true, timerSeconds: 3 }
  const { rerender } = render(<PlayerSeat seat={takenOverSeat} />)
  expect(screen.getByTestId('player-seat-P2').textContent).toContain('↺ Bot · riverstone')
  expect(screen.getByTestId('pt-seat-seconds-P2').dataset.urgent).toBe('1')
  rerender(<PlayerSeat seat={{ ...takenOverSeat, timerSeconds: 4 }} />)
  expect(screen.getByTestId('pt-seat-seconds-P2').dataset.urgent).toBe('0')
  rerender(<PlayerSeat seat={{ ...takenOverSeat, isActive: false }} />)
  expect(screen.queryByTestId('pt-seat-seconds-P2')).toBeNull()
})

it('shows the initial if a photo does not load, and tries the next photo', () => {
  const { rerender } = render(<PlayerSeat seat={{ ...mySeat, avatarUrl: '/gone.jpg' }} />)
  // The failed load is triggered by hand. The failure must apply to that address only, so a new
  // `avatarUrl` brings the photo back.
  fireEvent.error(screen.getByTestId('player-seat-P1-avatar-photo'))
  expect(screen.queryByTestId('player-seat-P1-avatar-photo')).toBeNull()
  expect(screen.getByText('R')).toBeTruthy()
  rerender(<PlayerSeat seat={{ ...mySeat, avatarUrl: '/new.jpg' }} />)
  expect(screen.getByTestId('player-seat-P1-avatar-photo').getAttribute('src')).toBe('/new.jpg')
})

it('a tap opens the profile of the seat, also for a seat without a name', () => {
  const onTapSeat = vi.fn()
  // With an empty name, the label of the button falls back to the seat id.
  render(<PlayerSeat seat={{ ...opponent, name: '' }} onTapSeat={onTapSeat} />)
  fireEvent.click(screen.getByRole('button', { name: 'Open profile for P2' }))
  expect(onTapSeat).toHaveBeenCalledExactlyOnceWith('P2')
})

it('shows who is ahead, once the two have played a match', async () => {
  // Two wins each give the value `even`.
  const rivalry = { kind: 'ready', myWins: 2, opponentWins: 2, total: 4 } as const
  const { rerender } = render(<PlayerSeat seat={opponent} rivalry={rivalry} />)
  // Waits for the chip, because it need not be there right after the first render.
  const chip = await screen.findByTestId('rivalry-chip-P2')
  expect(chip.dataset.youLead).toBe('even')
  // The chip shows the name in capitals, cut after eight letters: `riverstone` becomes `RIVERSTO`.
  expect(chip.textContent).toContain('RIVERSTO')
  expect(chip.textContent).not.toContain('RIVERSTON')
  rerender(<PlayerSeat seat={opponent} rivalry={{ ...rivalry, myWins: 0, opponentWins: 0, total: 0 }} />)
  expect(screen.queryByTestId('rivalry-chip-P2')).toBeNull()
})
