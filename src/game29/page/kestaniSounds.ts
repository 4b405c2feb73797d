/*
 * Translates moves of a match into sound events and plays them through the shared table sounds.
 * `soundEvents` compares the scene before a move with the table it is given, so that the end of a
 * hand is heard after its last trick has been shown.
 */
import type { AppliedMove } from '../../table/match/pacedGame'
import { createTableSounds, type TrickSoundTimes } from '../../table/match/tableSounds'
import type { KestaniAction } from '../match/match'
import { TRICK_PAUSE_MS } from '../players/botPacing'
import type { KestaniMove, KestaniTable } from './kestaniTable'

type TableSoundEvent = Parameters<ReturnType<typeof createTableSounds>['playFor']>[0][number]['kind']

const SOUND_OF: Readonly<Partial<Record<KestaniAction['type'], TableSoundEvent>>> = {
  PLACE_BID: 'bidPlaced',
  SELECT_TRUMP_CARD: 'trumpLocked',
  PLAY_CARD: 'cardPlayed',
}

const KESTANI_SOUND_TIMES: TrickSoundTimes = {
  flyMs: 600,
  ticksMs: [880, 950, 1020, 1090],
  nextTrickMs: TRICK_PAUSE_MS,
}

function soundEvents(
  { move, before }: AppliedMove<KestaniTable, KestaniMove>,
  { match, scene }: KestaniTable,
): TableSoundEvent[] {
  const sounds: TableSoundEvent[] = []
  // Actions without an entry, such as `ADVANCE_AFTER_HAND`, give `undefined` and add no sound.
  const sound = move.kind === 'act' && SOUND_OF[move.action.type]
  if (sound) sounds.push(sound)
  // One move can give two sounds: the card that completes a trick adds `cardPlayed` and then
  // `trickWon`.
  if (scene?.kind === 'trickWon') sounds.push('trickWon')
  if (before.scene?.kind === 'trickWon' && match.phase === 'HAND_RESOLVED') sounds.push('handScored')
  if (before.scene?.kind === 'trickWon' && match.phase === 'MATCH_OVER') sounds.push('matchOver')
  return sounds
}

/** Plays the sounds of a match of Kestani 29. */
export function createKestaniSounds() {
  const { playFor: playSounds, stop } = createTableSounds(KESTANI_SOUND_TIMES)
  return {
    playFor(moves: readonly AppliedMove<KestaniTable, KestaniMove>[], table: KestaniTable) {
      for (const moveMade of moves) {
        const sounds = soundEvents(moveMade, table)
        // A new action cuts off what is still playing. A silent move, such as `endScene` in the
        // middle of a hand, does not.
        if (moveMade.move.kind === 'act' || sounds.length > 0) stop()
        playSounds(sounds.map((kind) => ({ kind })))
      }
    },
    stop,
  }
}
