import type { MatchEffect } from '../../engine/match/matchState'
import { playTickChime } from '../../shell/audio/playTickChime'
import { getSfxEngine, type SfxKey } from '../../shell/audio/sfxEngine'
import { prefersReducedMotion } from '../../shell/hooks/useMediaQuery'

const SOUND_OF: Readonly<Record<MatchEffect['kind'], SfxKey | null>> = {
  handStarted: null,
  cardDealt: 'card_deal',
  bidPlaced: 'bid_confirm',
  trumpLocked: 'trump_lock',
  trumpRevealed: 'trump_reveal',
  cardPlayed: 'card_play',
  trickWon: 'trick_win',
  trickCleared: 'trick_start',
  handScored: 'scorecard_show',
  matchOver: 'match_win',
  matchFinished: null,
}

/**
 * Sounds start after this delay, so that the table renders first. Starting the browser's audio can take longer than a
 * frame.
 */
const SOUND_DELAY_MS = 20

/** When the cards of a won trick make their sounds, in ms after the last card was played. */
export interface TrickSoundTimes {
  readonly flyMs: number
  readonly ticksMs: readonly number[]
  readonly ticksWithoutMotionMs?: readonly number[]
  /**
   * When the sound for the start of the next trick is played, in ms after the last card. Set only for games without the
   * event `trickCleared`, which otherwise plays this sound.
   */
  readonly nextTrickMs?: number
}

const LOCAL_MATCH_SOUND_TIMES: TrickSoundTimes = {
  flyMs: 720,
  ticksMs: [1260, 1330, 1400, 1470],
  ticksWithoutMotionMs: [800, 830, 860, 890],
}

/** Plays the sounds of a table. If the next trick starts early, the remaining sounds of the won trick are skipped. */
export function createTableSounds(soundTimes = LOCAL_MATCH_SOUND_TIMES) {
  let stopTrickSounds = () => {}

  function playTrickSounds() {
    const { flyMs, ticksMs, ticksWithoutMotionMs = ticksMs, nextTrickMs } = soundTimes
    const playLater = (sound: SfxKey, ms: number) => setTimeout(() => getSfxEngine().play(sound), ms)
    const timers = [playLater('card_fly_to_winner', flyMs)]
    if (nextTrickMs !== undefined) timers.push(playLater('trick_start', nextTrickMs))
    const stopTicks = playTickChime(prefersReducedMotion() ? ticksWithoutMotionMs : ticksMs)
    stopTrickSounds = () => {
      for (const timer of timers) clearTimeout(timer)
      stopTicks()
    }
  }

  return {
    playFor(events: readonly { readonly kind: MatchEffect['kind'] }[]) {
      for (const { kind } of events) {
        const sound = SOUND_OF[kind]
        if (sound) setTimeout(() => getSfxEngine().play(sound), SOUND_DELAY_MS)
        if (kind === 'trickWon' || kind === 'trickCleared') stopTrickSounds()
        if (kind === 'trickWon') playTrickSounds()
      }
    },
    stop: () => stopTrickSounds(),
  }
}
