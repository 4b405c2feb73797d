/*
 * Turns the effects of match updates into sounds. Most kinds map to one sound at once, while a won
 * trick also starts delayed sounds, whose cancel function is kept so that the next trick event or
 * stop can silence them.
 */
import type { MatchEffect } from '../../engine/match/matchState'
import { getSfxEngine, type SfxKey } from '../../shell/audio/sfxEngine'
import { playTickChime } from '../../shell/celebration/playTone'
import { prefersReducedMotion } from '../../shell/hooks/useMediaQuery'

/**
 * The Record type demands an entry for every effect kind, so a new kind fails to compile until it
 * gets a sound or an explicit null for silence.
 */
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

const CARDS_FLY_MS = 720
const TICKS_MS = [1260, 1330, 1400, 1470]
const TICKS_WITHOUT_MOTION_MS = [800, 830, 860, 890]

/** Follows a match by ear. The cards of a won trick are heard on their way, unless the table moves on first. */
export function createMatchSounds() {
  // Does nothing until a trick is won, so stopping early needs no check.
  let stopFlight = () => {}

  function followTrick() {
    const fly = setTimeout(() => getSfxEngine().play('card_fly_to_winner'), CARDS_FLY_MS)
    const stopTicks = playTickChime(prefersReducedMotion() ? TICKS_WITHOUT_MOTION_MS : TICKS_MS)
    stopFlight = () => {
      clearTimeout(fly)
      stopTicks()
    }
  }

  return {
    hear(effects: readonly MatchEffect[]) {
      for (const { kind } of effects) {
        const sound = SOUND_OF[kind]
        if (sound) getSfxEngine().play(sound)
        // Runs before followTrick, which overwrites stopFlight; in the other order the new trick's
        // own sounds would be cancelled.
        if (kind === 'trickWon' || kind === 'trickCleared') stopFlight()
        if (kind === 'trickWon') followTrick()
      }
    },
    stop: () => stopFlight(),
  }
}
