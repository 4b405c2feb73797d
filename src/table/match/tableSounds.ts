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

/** Starting the browser's audio can take longer than a frame. The short delay lets the table render first. */
const AFTER_PICTURE_MS = 20

/** When the cards of a won trick make their sounds, in ms after the last card was played. */
export interface TrickFlight {
  readonly flyMs: number
  readonly ticksMs: readonly number[]
  readonly ticksWithoutMotionMs?: readonly number[]
  /** After this time the next trick counts as started, on tables where no event announces it. */
  readonly nextTrickMs?: number
}

const DEVICE_FLIGHT: TrickFlight = {
  flyMs: 720,
  ticksMs: [1260, 1330, 1400, 1470],
  ticksWithoutMotionMs: [800, 830, 860, 890],
}

/** Plays the sounds of a table. If the next trick starts early, the remaining sounds of the won trick are skipped. */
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
