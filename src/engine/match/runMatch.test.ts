import { describe, expect, it } from 'vitest'
import { VALID_BID_VALUES } from '../rules/bids'
import { findMatchError } from './findMatchError'
import { createMatch, type MatchEvent, nextMatchDeadline, updateMatch } from './match'
import { LOCAL_MATCH_SETTINGS, type MatchSettings, ONLINE_MATCH_SETTINGS } from './matchSettings'
import { runMatch } from './runMatch'
import { seededRandom } from './seededRandom'

function playMatches(firstSeed: number, count: number, levels: MatchSettings['levels'], settings: MatchSettings) {
  for (let seed = firstSeed; seed < firstSeed + count; seed++) {
    const { match } = runMatch(seed, levels, settings, (update) => {
      const fault = findMatchError(update)
      if (fault) throw new Error(`Seed ${seed}, hand ${update.match.handNumber}: ${fault}`)
    })
    expect(Math.min(match.lifelines.A, match.lifelines.B), `seed ${seed}`).toBe(0)
  }
}

/** Plays a match with a human who taps at random: too early, too late and on illegal cards. */
function playWithRandomTaps(seed: number): void {
  const random = seededRandom(seed)
  const oneOf = <T>(choices: readonly T[]): T => choices[Math.floor(random() * choices.length)]
  let now = 0
  let update = createMatch(
    { ...LOCAL_MATCH_SETTINGS, continuationVote: true },
    { P1: false, P2: true, P3: true, P4: true },
    { now, random },
  )
  const tap = (): MatchEvent => {
    const seat = 'P1'
    const cardId = oneOf(update.match.hands[seat])?.id ?? ''
    return oneOf<MatchEvent>([
      { kind: 'pickBid', seat, value: oneOf(VALID_BID_VALUES) },
      { kind: 'pickTrumpCard', seat, cardId },
      { kind: 'confirmPick', seat },
      { kind: 'pass', seat },
      { kind: 'chooseTrumpMode', seat, mode: oneOf(['OPEN', 'CLOSED']) },
      { kind: 'playCard', seat, cardId },
      { kind: 'vote', seat, decision: oneOf(['continue', 'stop']) },
    ])
  }
  for (let i = 0; !update.match.ending; i++) {
    const { phase, handNumber } = update.match
    const deadline = nextMatchDeadline(update.match)
    if (deadline === null || i > 50_000) throw new Error(`Seed ${seed}, hand ${handNumber}: hangs in ${phase}`)
    const taps = random() < 0.4
    now = taps ? now + random() * (deadline - now) : deadline
    update = updateMatch(update.match, taps ? tap() : { kind: 'tick' }, { now, random })
    const fault = findMatchError(update)
    if (fault) throw new Error(`Seed ${seed}, hand ${handNumber}: ${fault}`)
  }
}

describe('matches', () => {
  it.each([
    ['of bots on the device', LOCAL_MATCH_SETTINGS.levels, LOCAL_MATCH_SETTINGS],
    [
      'of mixed levels on the device',
      { P1: 1, P2: 2, P3: 3, P4: 1 },
      { ...LOCAL_MATCH_SETTINGS, continuationVote: true },
    ],
    ['of bots in a room', { P1: 3, P2: 2, P3: 3, P4: 2 }, ONLINE_MATCH_SETTINGS],
  ] as const)('reach a valid end %s', (_where, levels, settings) => playMatches(1, 100, levels, settings))

  it('reach a valid end with a human who taps at random', () => {
    for (let seed = 1; seed <= 40; seed++) playWithRandomTaps(seed)
  })

  it('are identical for the same seed', () => {
    expect(runMatch(304)).toEqual(runMatch(304))
    expect(runMatch(305).effects).not.toEqual(runMatch(304).effects)
  })
})
