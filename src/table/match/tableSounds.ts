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

/** Waking the browser's audio can take longer than a frame: the picture goes first, and nobody hears the difference. */
const AFTER_PICTURE_MS = 20

/** When a won trick is heard on its way to the winner, in ms from its last card. */
export interface TrickFlight {
  readonly flyMs: number
  readonly ticksMs: readonly number[]
  readonly ticksWithoutMotionMs?: readonly number[]
  /** Where nothing else tells that the next trick may begin. */
  readonly nextTrickMs?: number
}

const DEVICE_FLIGHT: TrickFlight = {
  flyMs: 720,
  ticksMs: [1260, 1330, 1400, 1470],
  ticksWithoutMotionMs: [800, 830, 860, 890],
}

/** Follows a table by ear. The cards of a won trick are heard on their way, unless the table moves on first. */
export function createTableSounds(flight = DEVICE_FLIGHT) {
  let stopFlight = () => {}

  function followTrick() {
    const { flyMs, ticksMs, ticksWithoutMotionMs = ticksMs, nextTrickMs } = flight
    const later = (sound: SfxKey, ms: number) => setTimeout(() => getSfxEngine().play(sound), ms)
    const timers = [later('card_fly_to_winner', flyMs)]
    if (nextTrickMs !== undefined) timers.push(later('trick_start', nextTrickMs))
    const stopTicks = playTickChime(prefersReducedMotion() ? ticksWithoutMotionMs : ticksMs)
    stopFlight = () => {
      for (const timer of timers) clearTimeout(timer)
      stopTicks()
    }
  }

  return {
    hear(happenings: readonly { readonly kind: MatchEffect['kind'] }[]) {
      for (const { kind } of happenings) {
        const sound = SOUND_OF[kind]
        if (sound) setTimeout(() => getSfxEngine().play(sound), AFTER_PICTURE_MS)
        if (kind === 'trickWon' || kind === 'trickCleared') stopFlight()
        if (kind === 'trickWon') followTrick()
      }
    },
    stop: () => stopFlight(),
  }
}
