import { createMatch, type MatchUpdate, nextMatchDeadline, updateMatch } from './match'
import { LOCAL_MATCH_SETTINGS, type MatchSettings } from './matchSettings'
import type { MatchEffect, MatchState } from './matchState'
import { seededRandom } from './seededRandom'

/** A match that needs more updates than this is stuck. */
const MAX_UPDATES = 200_000

export interface MatchRun {
  readonly match: Readonly<MatchState>
  readonly effects: readonly MatchEffect[]
}

/**
 * Plays a whole match of four bots without delays. The same seed gives the same match. `watch` is called after every
 * update and may throw.
 */
export function runMatch(
  seed: number,
  levels: MatchSettings['levels'] = LOCAL_MATCH_SETTINGS.levels,
  settings: MatchSettings = LOCAL_MATCH_SETTINGS,
  watch: (update: MatchUpdate) => void = () => {},
): MatchRun {
  const random = seededRandom(seed)
  const bots = { P1: true, P2: true, P3: true, P4: true }
  let now = 0
  let update = createMatch({ ...settings, levels }, bots, { now, random })
  const effects = [...update.effects]
  watch(update)
  for (let i = 0; i < MAX_UPDATES && !update.match.ending; i++) {
    const deadline = nextMatchDeadline(update.match)
    if (deadline === null) throw new Error(`Match ${seed} hangs in ${update.match.phase}: nothing is planned`)
    now = Math.max(now, deadline)
    update = updateMatch(update.match, { kind: 'tick' }, { now, random })
    effects.push(...update.effects)
    watch(update)
  }
  if (!update.match.ending) throw new Error(`Match ${seed} does not end`)
  return { match: update.match, effects }
}
