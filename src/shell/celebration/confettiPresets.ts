/**
 * Holds the settings of the confetti effect: shapes with their weights, colours, motion constants
 * and one preset for each variant. fireConfetti picks the preset and plans the follow-up bursts
 * from it, then hands it to launchConfettiBurst, which reads the lifetime and the gravity switch.
 * Only the `sparkle` preset sets the optional fields.
 */
export type ConfettiShape = 'rect' | 'ribbon' | 'streamer' | 'diamond' | 'star' | 'sparkle'
export type ConfettiVariant = 'trick' | 'hand' | 'match' | 'sparkle'
export type ShapeMix = readonly (readonly [shape: ConfettiShape, weight: number])[]

export type ConfettiPreset = {
  minParticles: number
  maxParticles: number
  lifetimeMs: number
  followUpBursts: number
  /**
   * Milliseconds from the first burst, not from the previous follow-up, because the timers start
   * together: the `match` bursts come 260 and 720 ms after the first. Entry k belongs to follow-up
   * k, and a missing entry falls back to 300.
   */
  followUpDelays: readonly number[]
  /** The intensity of each follow-up burst, relative to the first burst. */
  followUpScale: readonly number[]
  shapeMix?: ShapeMix
  colors?: readonly string[]
  spreadDegOverride?: number
  zeroGravity?: boolean
  speedScale?: number
}

export const CONFETTI_COLORS = ['#f4d47c', '#ffe89a', '#b88324', '#fff5d8', '#1ea36e', '#2dd789', '#5cd0ff'] as const

/**
 * The weights add up to 1, as do those in the `sparkle` preset.
 */
export const CONFETTI_SHAPE_MIX: ShapeMix = [
  ['rect', 0.32],
  ['ribbon', 0.26],
  ['streamer', 0.14],
  ['diamond', 0.12],
  ['star', 0.1],
  ['sparkle', 0.06],
]

/** Downward acceleration in pixels per second squared. */
export const CONFETTI_GRAVITY = 1100
/** Share of its speed that a particle keeps after 1/60 second. */
export const CONFETTI_DRAG = 0.9

export const CONFETTI_PRESETS: Record<ConfettiVariant, ConfettiPreset> = {
  trick: {
    minParticles: 60,
    maxParticles: 120,
    lifetimeMs: 1800,
    followUpBursts: 0,
    followUpDelays: [],
    followUpScale: [],
  },
  hand: {
    minParticles: 90,
    maxParticles: 160,
    lifetimeMs: 2400,
    followUpBursts: 1,
    followUpDelays: [320],
    followUpScale: [0.55],
  },
  match: {
    minParticles: 160,
    maxParticles: 260,
    lifetimeMs: 3600,
    followUpBursts: 2,
    followUpDelays: [260, 720],
    followUpScale: [0.65, 0.45],
  },
  sparkle: {
    minParticles: 24,
    maxParticles: 42,
    lifetimeMs: 1050,
    followUpBursts: 0,
    followUpDelays: [],
    followUpScale: [],
    shapeMix: [
      ['sparkle', 0.65],
      ['star', 0.25],
      ['diamond', 0.1],
    ],
    colors: ['#fff5d8', '#ffe89a', '#f4d47c', '#f0cf7c', '#b88324'],
    spreadDegOverride: 360,
    zeroGravity: true,
    speedScale: 0.55,
  },
}
