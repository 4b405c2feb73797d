/*
 * Checks which code each refusal text of the server leads to, and which refusals end the player's
 * claim to a seat.
 */
import { expect, it } from 'vitest'
import { REFUSALS } from '../../engine/wire/refusals'
import { isFatalRebindError, mapServerError } from './serverErrors'

// The row with two matching phrases shows that the order of the rules decides, not the order
// within the text.
it.each([
  ['rate_limited: RATE LIMIT EXCEEDED for you', 'RATE_LIMITED'],
  ['stale room revision 3, now 4', 'STALE_TURN'],
  ['Counterbid must be higher', 'BIDDING_MOVED_ON'],
  ['CALL_120 is only allowed in the high-ask window', 'ACTION_NO_LONGER_VALID'],
  ['COUNTER_BID is only allowed in the high-ask window', 'STALE_TURN'],
  ['Forbidden: player is not seated, room is closed', 'ROOM_CLOSED'],
  ['Action rejected', 'GENERIC_REJECT'],
  ['', 'GENERIC_REJECT'],
])('"%s" is told as %s', (text, code) => expect(mapServerError(text).code).toBe(code))

it('gives a seat up only when the server’s own words say that it is gone', () => {
  // Filters the complete list, so a new refusal that matches by accident fails here.
  const final = Object.values(REFUSALS).filter(isFatalRebindError)
  expect(final.toSorted()).toEqual([
    'Reconnect token does not match',
    'Reconnect token expired',
    'Reconnect token unknown',
    'Room not found',
  ])
})
