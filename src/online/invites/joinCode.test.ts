/*
 * Checks that a table code is found in whatever a player may paste: the bare code, a link or a
 * whole shared message.
 */
import { expect, it } from 'vitest'
import { privateTableSharePayload, roomInviteSharePayload } from '../../shell/sharing/tableInvites'
import { normalizeTableCode } from './joinCode'

const { text, url } = privateTableSharePayload('ABC234', 'https://cards.example')

// In the last row, seven characters follow `/r/`, so no code is found and the whole input returns
// in upper case.
it.each([
  [' abc234 ', 'ABC234'],
  [url, 'ABC234'],
  [text, 'ABC234'],
  [`${text}\n${url}`, 'ABC234'],
  [roomInviteSharePayload('ABC234', 'P3', 'A', 'https://cards.example').text, 'ABC234'],
  ['HTTPS://CARDS.EXAMPLE/R/ABC234', 'ABC234'],
  ['https://cards.example/private-room/ABC234?x=1', 'ABC234'],
  ['https://cards.example/r/ABC2345', 'HTTPS://CARDS.EXAMPLE/R/ABC2345'],
])('finds the code in %j', (pasted, code) => expect(normalizeTableCode(pasted)).toBe(code))
