/*
 * Chooses the sounds for the moves made at a table and hands them to the shared sound player. A
 * move can sound because of its action, because a trick is now won, or because the pause after a
 * trick has ended on a scored hand or a finished match.
 */
import type { MoveMade } from '../../table/match/pacedGame'
import { createTableSounds, type TrickFlight } from '../../table/match/tableSounds'
import type { KestaniAction } from '../match/match'
import { TRICK_PAUSE_MS } from '../players/botPacing'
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
  const heard: Happening[] = []
  const played = move.kind === 'act' && SOUND_OF[move.action.type]
  if (played) heard.push(played)
  if (scene?.kind === 'trickWon') heard.push('trickWon')
  // The hand is already scored while its last trick is still shown, so this sound waits for the
  // move that leaves the `trickWon` scene.
  if (before.scene?.kind === 'trickWon' && match.phase === 'HAND_RESOLVED') heard.push('handScored')
  if (before.scene?.kind === 'trickWon' && match.phase === 'MATCH_OVER') heard.push('matchOver')
  return heard
}

/** Plays the sounds of a table of 29. */
export function createKestaniSounds() {
  const { hear, stop } = createTableSounds(KESTANI_FLIGHT)
  return {
    hear(moves: readonly MoveMade<KestaniTable, KestaniMove>[], table: KestaniTable) {
      for (const made of moves) {
        const heard = happenings(made, table)
        // Moves such as selecting a bid, which are no action and make no sound, let earlier sounds
        // play on.
        if (made.move.kind === 'act' || heard.length > 0) stop()
        hear(heard.map((kind) => ({ kind })))
      }
    },
    stop,
  }
}
