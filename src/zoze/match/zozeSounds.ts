/*
 * Translates a move into sounds by comparing the match before and after it. Up to three sounds
 * result, in order: the move, a won trick, a new phase.
 */
import type { SfxKey } from '../../shell/audio/sfxEngine'
import type { ZozeMatchState, ZozePhase } from '../rules/zozeState'
import type { ZozeMove } from './zozeGame'

const SOUND_OF_MOVE: Readonly<Record<ZozeMove['kind'], SfxKey | null>> = {
  declare: 'trump_lock',
  play: 'card_play',
  nextDast: null,
  rematch: null,
}

const SOUND_OF_PHASE: Readonly<Record<ZozePhase, SfxKey | null>> = {
  AWAITING_ZOZE_DECLARATION: null,
  PLAYING: null,
  DAST_RESOLUTION: 'scorecard_show',
  MATCH_OVER: 'match_win',
}

/** Returns the sounds of a move. */
export function soundsOf({ kind }: ZozeMove, before: ZozeMatchState, after: ZozeMatchState): SfxKey[] {
  // A shorter list after the move, as when the tricks are cleared, does not count as a won trick.
  const isTrickWon = after.completedTricks.length > before.completedTricks.length
  const sounds = [
    SOUND_OF_MOVE[kind],
    isTrickWon ? 'trick_win' : null,
    after.phase === before.phase ? null : SOUND_OF_PHASE[after.phase],
  ] as const
  return sounds.filter((sound) => sound !== null)
}
