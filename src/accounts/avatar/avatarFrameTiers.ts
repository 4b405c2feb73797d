/**
 * Holds the fixed table of avatar frames and picks one by id or by player level. Both lookups fall
 * back to `none`, so callers always get a complete tier. Colours of an equipped frame are laid
 * over the picked tier in a new object, which leaves the shared table entries unchanged. The
 * lookup by level relies on the table being sorted by ascending `minLevel`.
 */
export type AvatarFrameTierId = 'none' | 'bronze' | 'silver' | 'gold' | 'platinum' | 'royal'

export type AvatarFrameTier = {
  id: AvatarFrameTierId
  displayName: string
  /** Lowest player level with this frame. */
  minLevel: number
  /** Gradient of the frame's border, from top left to bottom right. */
  borderGradient: readonly [string, string]
  /** Width of the frame's border relative to the avatar's size. */
  borderThickness: number
  /**
   * The opacity applies at the centre of the halo, which fades out towards its edge. With null
   * there is no halo, and no margin is reserved for it.
   */
  outerHalo: { color: string; opacity: number } | null
  /** From 0 (no sparkles) to 1. */
  sparkleIntensity: number
  /** Colour of the sparkles and of the level badge's border. */
  accentColor: string
  description: string
}

/** Colours of a frame that the player has equipped. */
export type FrameColours = { readonly light: string; readonly dark: string; readonly glow: string }

/**
 * Keeps the id, level and sparkles of the tier but sets border width and halo itself, so even
 * `none` gets a glow. At size 96 its border grows from 3.84 to 7.2 pixels.
 */
export const applyFrameColours = (tier: AvatarFrameTier, { light, dark, glow }: FrameColours): AvatarFrameTier => ({
  ...tier,
  borderGradient: [light, dark],
  borderThickness: 0.075,
  outerHalo: { color: glow, opacity: 0.8 },
  accentColor: light,
})

/**
 * Has its own name because it is both the first entry of the table and the fallback of the
 * lookups.
 */
const none: AvatarFrameTier = {
  id: 'none',
  displayName: 'Standard',
  minLevel: 0,
  borderGradient: ['rgba(180, 140, 70, 0.55)', 'rgba(120, 90, 40, 0.55)'],
  borderThickness: 0.04,
  outerHalo: null,
  sparkleIntensity: 0,
  accentColor: 'rgba(212, 175, 55, 0.85)',
  description: 'Default chamber. Unlocks at level 1.',
}

/** All avatar frames, ordered by the player level that they require. */
const AVATAR_FRAME_TIERS: readonly AvatarFrameTier[] = [
  none,
  {
    id: 'bronze',
    displayName: 'Bronze',
    minLevel: 5,
    borderGradient: ['#c87f3a', '#7b4b1f'],
    borderThickness: 0.055,
    outerHalo: null,
    sparkleIntensity: 0,
    accentColor: '#e7a463',
    description: 'Bronze chamber. Unlocks at level 5.',
  },
  {
    id: 'silver',
    displayName: 'Silver',
    minLevel: 10,
    borderGradient: ['#dfe5ee', '#7c8597'],
    borderThickness: 0.06,
    outerHalo: { color: 'rgba(220, 230, 245, 0.35)', opacity: 0.55 },
    sparkleIntensity: 0.25,
    accentColor: '#cdd6e2',
    description: 'Silver chamber. Unlocks at level 10.',
  },
  {
    id: 'gold',
    displayName: 'Gold',
    minLevel: 20,
    borderGradient: ['#f4d77a', '#9a6a18'],
    borderThickness: 0.068,
    outerHalo: { color: 'rgba(241, 210, 122, 0.55)', opacity: 0.75 },
    sparkleIntensity: 0.55,
    accentColor: '#f1d27a',
    description: 'Gold chamber. Unlocks at level 20.',
  },
  {
    id: 'platinum',
    displayName: 'Platinum',
    minLevel: 35,
    borderGradient: ['#e6d7f0', '#6c4d8c'],
    borderThickness: 0.075,
    outerHalo: { color: 'rgba(190, 160, 220, 0.6)', opacity: 0.85 },
    sparkleIntensity: 0.75,
    accentColor: '#cdb2e5',
    description: 'Platinum chamber. Unlocks at level 35.',
  },
  {
    id: 'royal',
    displayName: 'Royal',
    minLevel: 50,
    borderGradient: ['#2f8a5b', '#f1d27a'],
    borderThickness: 0.082,
    outerHalo: { color: 'rgba(241, 210, 122, 0.75)', opacity: 1 },
    sparkleIntensity: 1,
    accentColor: '#a3e1bf',
    description: 'Royal chamber. Unlocks at level 50.',
  },
]

/**
 * The id must match exactly, including its case.
 */
export const avatarFrameTierById = (id: string): AvatarFrameTier =>
  AVATAR_FRAME_TIERS.find((tier) => tier.id === id) ?? none

export function avatarFrameTierForLevel(level: number | null): AvatarFrameTier {
  // Null, NaN and infinite levels count as 0, so infinity gives `none` and not the highest frame.
  const playerLevel = level !== null && Number.isFinite(level) ? level : 0
  // Takes the last tier whose minimum is reached: level 19 passes 0, 5 and 10 but not 20, which
  // gives silver. A negative level reaches no minimum and needs the fallback.
  return AVATAR_FRAME_TIERS.findLast((tier) => tier.minLevel <= playerLevel) ?? none
}
