/*
 * Checks which player text is chosen for a server's reason, including the fallback that quotes an
 * unknown reason.
 */
import { expect, it } from 'vitest'
import { friendlyRoomError } from './friendlyRoomError'

// Some reasons contain the words of two rules: 'Forbidden: access token not accepted' must get the
// text for 'forbidden', not the one for 'token'.
it.each([
  ['rate_limited: rate limit exceeded', 'Too many quick taps — give the table a moment and try again.'],
  ['Room not found', 'This table no longer exists. The host may have closed it.'],
  ['Room is closed', 'This table has already closed.'],
  ['Reconnect token expired', 'This table session has refreshed — please rejoin to take your seat again.'],
  ['Forbidden: access token not accepted', 'Action rejected by the server. Please refresh and try again.'],
  ['Reconnect token unknown', 'This table session is no longer valid — please rejoin to take your seat again.'],
  ['Server is busy', 'Server returned: Server is busy'],
])('%s', (reason, text) => expect(friendlyRoomError(reason)).toBe(text))
