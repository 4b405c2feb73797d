// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import { SeatTakeoverBanner } from './SeatTakeoverBanner'
import type { SeatPresenceView } from './seatPresence'

afterEach(cleanup)

/**
 * P1 has a countdown, P2 is online and must not be listed, and P4 has no display name, so its row
 * falls back to the seat id.
 */
const views: SeatPresenceView[] = [
  { playerId: 'P1', status: 'bot-temp', secondsRemaining: 90 },
  { playerId: 'P2', status: 'human-online' },
  { playerId: 'P4', status: 'reconnecting' },
]
const isLocal = (seat: string) => seat === 'P1'

it('only the player whose seat a bot has taken over can take it back', () => {
  const reclaim = vi.fn()
  const props = { displayNames: { P1: 'Asha' }, isLocalSeatInTransit: isLocal }
  const { rerender, container } = render(<SeatTakeoverBanner {...props} views={views} onLocalReclaim={reclaim} />)
  // The accessible name joins the status label, the row text and the time, in which 90 seconds
  // become 1:30.
  const myButton = screen.getByRole('button', {
    name: 'Bot · Held · AI is playing your seat — tap to resume · 1:30',
  })
  fireEvent.click(myButton)
  fireEvent.click(screen.getByRole('button', { name: 'Reconnecting · P4 reconnecting…' }))
  // Both rows were clicked, but the row of P4 is disabled, so only the click on P1 counts.
  expect(reclaim).toHaveBeenCalledTimes(1)

  // Without the handler, the banner must not offer to take the seat back.
  rerender(<SeatTakeoverBanner {...props} views={views} />)
  expect(screen.getByTestId<HTMLButtonElement>('stbanner-row-P1').disabled).toBe(true)
  expect(container.textContent).not.toContain('tap to resume')

  // The slice leaves only P2. Nobody is disconnected then, and the banner must render nothing.
  rerender(<SeatTakeoverBanner {...props} views={views.slice(1, 2)} />)
  expect(container.textContent).toBe('')
})
