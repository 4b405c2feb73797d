import { describe, expect, it } from 'vitest'
import { matchFault } from './matchFault'
import { DEVICE_MATCH, type MatchSettings, ROOM_MATCH } from './matchSettings'
import { runMatch } from './runMatch'

function playSeeds(first: number, count: number, levels: MatchSettings['levels'], settings: MatchSettings) {
  for (let seed = first; seed < first + count; seed++) {
    const { match } = runMatch(seed, levels, settings, (update) => {
      const fault = matchFault(update)
      if (fault) throw new Error(`Seed ${seed}, hand ${update.match.handNumber}: ${fault}`)
    })
    expect(Math.min(match.lifelines.A, match.lifelines.B), `seed ${seed}`).toBe(0)
  }
}

describe('matches of four computer players', () => {
  it.each([
    ['on the device', DEVICE_MATCH.levels, DEVICE_MATCH],
    ['of mixed levels on the device', { P1: 1, P2: 2, P3: 3, P4: 1 }, { ...DEVICE_MATCH, continuationVote: true }],
    ['in a room', { P1: 3, P2: 2, P3: 3, P4: 2 }, ROOM_MATCH],
  ] as const)('come to a sound end %s', (_where, levels, settings) => playSeeds(1, 100, levels, settings), 60_000)

  it('replays a seed card for card', () => {
    expect(runMatch(304)).toEqual(runMatch(304))
    expect(runMatch(305).effects).not.toEqual(runMatch(304).effects)
  })
})
