/*
 * Checks the order, stars, pages and sample data of the replay library in memory. Each change
 * returns a new library, so the tests can chain calls and use the first library again afterwards.
 */
import { expect, test } from 'vitest'
import {
  addReplay,
  chunkPages,
  createReplayLibrary,
  replaysNewestFirst,
  seedDemoReplayLibrary,
  starReplay,
  unstarReplay,
} from './replayLibrary'

const replay = (id: string, savedAtMs: number, starred?: boolean) => ({
  id,
  savedAtMs,
  starred,
  matchId: id,
  durationIso: 'PT1M',
})

test('replays are sorted newest first, then by insertion order, and keep their stars', () => {
  // Two replays have the same time, so only the stable sort keeps `first` before `second`.
  const entries = [replay('old', 1), replay('first', 5, true), replay('second', 5)]
  const library = entries.reduce(addReplay, createReplayLibrary('ann'))
  const starredOf = (from: typeof library) =>
    replaysNewestFirst(from).map(({ id, starred }) => (starred ? `*${id}` : id))
  expect(starredOf(library)).toEqual(['*first', 'second', 'old'])
  expect(starredOf(unstarReplay(starReplay(library, 'old'), 'first'))).toEqual(['first', 'second', '*old'])
  // An unknown id changes no entry and is not an error.
  expect(starReplay(library, 'nobody')).toEqual(library)
})

test('splits the list into pages, at least one', () => {
  expect(chunkPages([1, 2, 3, 4], 3)).toEqual([[1, 2, 3], [4]])
  expect(chunkPages([1, 2, 3], 3)).toHaveLength(1)
  expect(chunkPages([], 3)).toEqual([[]])
})

test('every second sample replay is a tournament match', () => {
  // Gives the id for a tournament match and `undefined` for any other.
  const cups = replaysNewestFirst(seedDemoReplayLibrary()).map(({ id, tournamentId }) => tournamentId && id)
  expect(cups).toEqual(['replay-1', undefined, 'replay-3', undefined, 'replay-5', undefined])
})
