import { expect, it } from 'vitest'
import { createErrorMessage, joinErrorMessage } from './tableErrors'

it.each([
  ['rate_limited: rate limit exceeded', 'Too many quick taps — give the table a moment and try again.'],
  ['Room is FULL: player seat already taken', 'This table is full.'],
  ['Player seat already taken', 'That seat just filled up — please try again, the server will pick a fresh seat.'],
  ['Room is closed: cannot join after match start', 'This table has already started or closed.'],
  ['Server is busy', "Couldn't join the table — Server is busy"],
])('tells a guest about "%s"', (error, text) => {
  expect(joinErrorMessage(error)).toBe(text)
})

it('keeps a host from tapping on only where that is the fault', () => {
  expect(createErrorMessage('RATE-LIMITED')).toContain('Too many quick taps')
  expect(createErrorMessage('Server is busy')).toBe("We couldn't open the private table. Please try again.")
})
