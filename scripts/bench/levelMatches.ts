// Plays a part of the matches between two levels of bots, in a process of its own.
import { LOCAL_MATCH_SETTINGS } from '../../src/engine/match/matchSettings'
import { runMatch } from '../../src/engine/match/runMatch'
import type { BotLevel } from '../../src/engine/players/botActions'

export interface LevelMatchBatch {
  readonly first: BotLevel
  readonly second: BotLevel
  readonly fromMatch: number
  readonly toMatch: number
}

export interface LevelMatchResult {
  readonly won: number
  readonly hands: number
}

/** Match settings without the delays between dealt cards, which do not affect the result. */
const INSTANT_DEAL = { ...LOCAL_MATCH_SETTINGS, dealTiming: null }

/** Plays every match twice with the same cards. The two bot levels swap teams in between. */
function playBatch({ first, second, fromMatch, toMatch }: LevelMatchBatch): LevelMatchResult {
  let won = 0
  let hands = 0
  for (let i = fromMatch; i < toMatch; i++) {
    const [a, b] = i % 2 === 0 ? [first, second] : [second, first]
    const { match } = runMatch(Math.floor(i / 2), { P1: a, P2: b, P3: a, P4: b }, INSTANT_DEAL)
    if (match.lifelines[i % 2 === 0 ? 'A' : 'B'] > 0) won++
    hands += match.handNumber
  }
  return { won, hands }
}

process.once('message', (batch: LevelMatchBatch) => {
  process.send?.(playBatch(batch), () => process.disconnect())
})
