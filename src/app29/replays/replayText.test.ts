/*
 * Checks the texts of a replay against a fixed clock, by changing single fields of one finished
 * match.
 */
import { expect, test } from 'vitest'
import { type KestaniMatchRow, replayText } from './replayText'

/**
 * The match was created 90 minutes before this time, hence "1h ago".
 */
const NOW = Date.parse('2026-03-12T12:00:00Z')
const match: KestaniMatchRow = {
  id: 'm',
  created_at: '2026-03-12T10:30:00Z',
  finished_at: '2026-03-12T10:45:00Z',
  match_mode: 'quick_match',
  seed: 29,
  winner_team: 'A',
  total_hands_played: 11,
  final_match_points_a: 6,
  final_match_points_b: 0,
}

// At 90 minutes the match is far below the 24-hour limit, so only the third argument can make it
// count as over.
test('an abandoned match is not shown as in progress', () =>
  expect(replayText({ ...match, finished_at: null }, NOW, true)).toMatchObject({ pill: 'Not finished' }))

// The last row was created 50 hours before `NOW`, past the limit, so it is over without the
// argument.
test.each([
  [{}, 'Your team won', '11 hands · life 6 – 0 · 1h ago', 'Won'],
  [{ winner_team: 'B' }, 'Their team won', '11 hands · life 6 – 0 · 1h ago', 'Lost'],
  [{ finished_at: null }, 'In progress', '1h ago', 'Live'],
  [{ finished_at: null, created_at: '2026-03-10T10:00:00Z' }, 'Not finished', '2d ago', 'Not finished'],
])('%j', (change, result, details, pill) =>
  expect(replayText({ ...match, ...change }, NOW)).toMatchObject({
    result,
    details,
    pill,
    mode: 'Quick match',
  }),
)
