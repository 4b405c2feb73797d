/**
 * Plays whole matches of four bots and stops at the first invalid state.
 *
 *   npx tsx scripts/playMatches.ts --count 10000            random seeds
 *   npx tsx scripts/playMatches.ts --seed 1234 [--room]     a single match, with the result of each hand
 */
import { parseArgs } from 'node:util'
import { findMatchError } from '../src/engine/match/findMatchError'
import { LOCAL_MATCH_SETTINGS, ONLINE_MATCH_SETTINGS } from '../src/engine/match/matchSettings'
import { runMatch } from '../src/engine/match/runMatch'
import type { BotLevel } from '../src/engine/players/botActions'

const { values } = parseArgs({
  options: {
    count: { type: 'string', default: '1000' },
    seed: { type: 'string' },
    room: { type: 'boolean', default: false },
  },
})

/** The bots' levels are derived from the seed, so that the seed is enough to repeat a match. */
function levelsOf(seed: number) {
  const level = (bitOffset: number): BotLevel => ([1, 2, 3] as const)[(seed >>> bitOffset) % 3]
  return { P1: level(0), P2: level(4), P3: level(8), P4: level(12) }
}

function play(seed: number, room: boolean, isVerbose: boolean): void {
  runMatch(seed, levelsOf(seed), room ? ONLINE_MATCH_SETTINGS : LOCAL_MATCH_SETTINGS, (update) => {
    const errorText = findMatchError(update)
    if (errorText) throw new Error(`${errorText} (hand ${update.match.handNumber}, ${update.match.phase})`)
    for (const effect of isVerbose ? update.effects : []) {
      if (effect.kind !== 'cardDealt') console.log(update.match.handNumber, JSON.stringify(effect))
    }
  })
}

function replayCommand(seed: number, room: boolean): string {
  return `npx tsx scripts/playMatches.ts --seed ${seed}${room ? ' --room' : ''}`
}

if (values.seed !== undefined) {
  play(Number(values.seed), values.room, true)
} else {
  const count = Number(values.count)
  for (let i = 0; i < count; i++) {
    const seed = Math.floor(Math.random() * 2 ** 32)
    const room = values.room || i % 2 === 1
    try {
      play(seed, room, false)
    } catch (error) {
      console.error(error)
      console.error(`Play it again: ${replayCommand(seed, room)}`)
      process.exit(1)
    }
  }
  console.log(`${count} matches played, all sound.`)
}
