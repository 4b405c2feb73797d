/*
 * Checks the order in which the presence states outrank each other, the countdowns with the
 * default windows, and the format of the seconds. A fixed clock makes the results exact.
 */
import { expect, it } from 'vitest'
import { deriveSeatPresence, formatSeatSeconds, type SeatPresenceInput } from './seatPresence'

/**
 * A drop 30 seconds ago leaves 90 of the 120 seconds to restore a seat. A drop 25 seconds ago is
 * past the 20 seconds of grace, and the result stops at 0 rather than -5.
 */
const NOW = 1_000_000
const person = { playerId: 'P2', connected: true, isBot: false } as const

it.each<[string, SeatPresenceInput, string, number | undefined]>([
  [
    'a held seat, even of a computer player',
    { snapshot: { ...person, isBot: true, botTookOver: true }, droppedAt: NOW - 30_000 },
    'bot-temp',
    90,
  ],
  [
    'a seat that a bot has held since an unknown time',
    { snapshot: { ...person, botTookOver: true } },
    'bot-temp',
    undefined,
  ],
  ['a bot', { snapshot: { ...person, isBot: true, connected: false } }, 'bot-original', undefined],
  [
    'a disconnected player after the grace period',
    { snapshot: { ...person, connected: false }, droppedAt: NOW - 25_000, voiceActive: true },
    'reconnecting',
    0,
  ],
  ['a player who talks and types', { snapshot: person, voiceActive: true, typing: true }, 'human-voice', undefined],
  ['a human player', { snapshot: person }, 'human-online', undefined],
])('returns the presence of %s', (_, input, status, secondsRemaining) => {
  // The test for `undefined` keeps an expected 0 in the comparison.
  expect(deriveSeatPresence(input, { now: () => NOW })).toEqual({
    playerId: 'P2',
    status,
    ...(secondsRemaining !== undefined && { secondsRemaining }),
  })
})

// Covers both sides of the limit at 60 and the padding of the seconds, as in 2:00.
it('times of a minute and more have the format m:ss', () => {
  expect([59, 60, 75, 120].map(formatSeatSeconds)).toEqual(['59s', '1:00', '1:15', '2:00'])
})
