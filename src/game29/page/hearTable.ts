import type { MoveMade } from '../../table/match/pacedGame'
import { createTableSounds, type TrickFlight } from '../../table/match/tableSounds'
import type { KestaniAction } from '../match/match'
import { TRICK_PAUSE_MS } from './kestaniPace'
import type { KestaniMove, KestaniTable } from './kestaniTable'

type Happening = Parameters<ReturnType<typeof createTableSounds>['hear']>[0][number]['kind']

const SOUND_OF: Readonly<Partial<Record<KestaniAction['type'], Happening>>> = {
  PLACE_BID: 'bidPlaced',
  SELECT_TRUMP_CARD: 'trumpLocked',
  PLAY_CARD: 'cardPlayed',
}

const KESTANI_FLIGHT: TrickFlight = {
  flyMs: 600,
  ticksMs: [880, 950, 1020, 1090],
  nextTrickMs: TRICK_PAUSE_MS,
}

function happenings(
  { move, before }: MoveMade<KestaniTable, KestaniMove>,
  { match, scene }: KestaniTable,
): Happening[] {
  if (move.kind === 'act') {
    const sound = SOUND_OF[move.action.type]
    const isTrickWon = scene?.kind === 'trickWon'
    return [...(sound ? [sound] : []), ...(isTrickWon ? (['trickWon'] as const) : [])]
  }
  if (move.kind !== 'endScene' || before.scene?.kind !== 'trickWon') return []
  if (match.phase === 'MATCH_OVER') return ['matchOver']
  return match.phase === 'HAND_RESOLVED' ? ['handScored'] : []
}

/** Follows a table of 29 by ear. */
export function createKestaniSounds() {
  const { hear, stop } = createTableSounds(KESTANI_FLIGHT)
  return {
    hear(moves: readonly MoveMade<KestaniTable, KestaniMove>[], table: KestaniTable) {
      for (const made of moves) {
        const heard = happenings(made, table)
        if (made.move.kind === 'act' || heard.length > 0) stop()
        hear(heard.map((kind) => ({ kind })))
      }
    },
    stop,
  }
}
