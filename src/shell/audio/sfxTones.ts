/**
 * Defines the game's sounds as short oscillator tones and schedules them. The key list yields the
 * `SfxKey` type, and the tone table must have an entry for each key, so a new sound needs both.
 * `playSfxTones` builds an oscillator and a gain node for each tone and places them on the
 * context's clock, so it needs no timers.
 */
export const SFX_KEYS = [
  'button_tap',
  'card_deal',
  'card_play',
  'card_fly_to_winner',
  'bid_confirm',
  'trump_lock',
  'trump_reveal',
  'timer_warning',
  'trick_win',
  'scorecard_show',
  'invalid_hand',
  'match_win',
  'trick_start',
  'timer_pulse_soft',
] as const

export type SfxKey = (typeof SFX_KEYS)[number]

/** A single tone: frequency in Hz, length in seconds, start in milliseconds, peak volume from 0 to 1. */
export type SfxTone = { hz: number; seconds: number; wave: OscillatorType; peak: number; delayMs: number }

const createTone = (
  hz: number,
  seconds: number,
  peak: number,
  { delayMs = 0, wave = 'sine' as OscillatorType } = {},
): SfxTone => ({ hz, seconds, wave, peak, delayMs })

/** Returns two similar tones, the second after a delay. */
const twoTones = (hz: number, nextHz: number, delayMs: number, seconds: number, peak: number): SfxTone[] => [
  createTone(hz, seconds, peak),
  createTone(nextHz, seconds, peak, { delayMs }),
]

const triangle: OscillatorType = 'triangle'

/**
 * Delays count from the start of the sound, not from the previous tone. `trump_lock` plays 392 Hz
 * at once and 523 Hz after 100 ms, for 0.1 seconds each.
 */
const SFX_TONES: Record<SfxKey, readonly SfxTone[]> = {
  button_tap: [createTone(880, 0.04, 0.1)],
  card_deal: [createTone(520, 0.06, 0.12, { wave: triangle })],
  card_play: [
    createTone(255, 0.115, 0.105, { wave: triangle }),
    createTone(720, 0.115, 0.105, { wave: triangle, delayMs: 34 }),
    createTone(132, 0.18, 0.045, { delayMs: 22 }),
    createTone(1040, 0.055, 0.032, { delayMs: 8 }),
    createTone(410, 0.105, 0.038, { wave: triangle, delayMs: 58 }),
  ],
  card_fly_to_winner: twoTones(600, 760, 80, 0.1, 0.13),
  bid_confirm: [createTone(523, 0.1, 0.13)],
  trump_lock: twoTones(392, 523, 100, 0.1, 0.13),
  trump_reveal: [
    ...twoTones(392, 587, 100, 0.2, 0.16),
    createTone(1568, 0.22, 0.1, { delayMs: 30 }),
    createTone(2349, 0.18, 0.08, { delayMs: 80 }),
    createTone(1175, 0.24, 0.09, { delayMs: 200 }),
  ],
  timer_warning: [createTone(660, 0.1, 0.14)],
  trick_win: twoTones(660, 880, 110, 0.12, 0.14),
  scorecard_show: twoTones(392, 523, 110, 0.1, 0.13),
  invalid_hand: [createTone(220, 0.14, 0.13, { wave: triangle })],
  match_win: twoTones(523, 784, 160, 0.16, 0.16),
  trick_start: twoTones(880, 1318, 120, 0.1, 0.11),
  timer_pulse_soft: [createTone(523, 0.06, 0.07)],
}

/**
 * The short rise avoids a click at the start. It must stay below the shortest tone, which lasts
 * 0.04 seconds.
 */
const ATTACK_SECONDS = 0.012
/**
 * An exponential ramp cannot end at zero, so tones fade to this value.
 */
const SILENCE = 0.0001

/** Schedules the tones of a sound on an audio context, which may also be an offline one. */
export function playSfxTones(context: BaseAudioContext, key: SfxKey, volume: number) {
  if (volume <= 0) return
  for (const { hz, seconds, wave, peak, delayMs } of SFX_TONES[key]) {
    const start = context.currentTime + delayMs / 1000
    const oscillator = context.createOscillator()
    oscillator.type = wave
    oscillator.frequency.setValueAtTime(hz, start)
    const gain = context.createGain()
    gain.gain.setValueAtTime(0, start)
    gain.gain.linearRampToValueAtTime(volume * peak, start + ATTACK_SECONDS)
    gain.gain.exponentialRampToValueAtTime(SILENCE, start + seconds)
    oscillator.connect(gain).connect(context.destination)
    oscillator.start(start)
    // Stops slightly after the fade, so the tone is not cut off while audible. A 0.1 second tone
    // stops 0.12 seconds after its start.
    oscillator.stop(start + seconds + 0.02)
  }
}
