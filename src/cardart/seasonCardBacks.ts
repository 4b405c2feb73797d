/*
 * Builds the frozen list of season card backs and a lookup by id. Each entry passes only what sets
 * it apart to `createSeasonBack`, which adds the fields that all of them share. The lookup map is
 * made from the list once, when the module loads, so a new card back needs only an entry in the
 * list.
 */
import type { CardBackMotif, CardBackRarity, CardBackRecord } from './cardBackCatalogue'

/**
 * The part of a record that varies in looks. Without a `gem`, the finished record has `null`
 * there.
 */
type SeasonBackColours = Pick<CardBackRecord, 'palette' | 'accent'> & {
  readonly gem?: string
  readonly motif: CardBackMotif
}

/**
 * Several card backs refer to these same accent objects, so a change here recolours all of them.
 * Both must stay above the list, which reads them while the module loads.
 */
const gold = { lift: '#fff0c0', mid: '#d2a03a', shade: '#7a5414' }
const silver = { lift: '#f6f8ff', mid: '#b6c0d4', shade: '#58627a' }

/** Card backs that can only be earned in the season pass. The shop does not list them. */
export const SEASON_CARD_BACKS: readonly CardBackRecord[] = Object.freeze([
  createSeasonBack('bp_s1_free_skin_10', 'Onyx Pass', 'premium', 'Black lacquer under a gold laurel.', {
    palette: { bright: '#3c3830', mid: '#17140f', dark: '#050403' },
    accent: gold,
    motif: 'monogram_v304_laurel',
  }),
  createSeasonBack('bp_s1_free_skin_20', 'Verdant Pass', 'premium', 'Spring green with a silver compass.', {
    palette: { bright: '#35a06a', mid: '#0f5a3c', dark: '#032014' },
    accent: silver,
    motif: 'monogram_v304_compass',
  }),
  createSeasonBack('bp_s1_free_skin_30', 'Sapphire Pass', 'premium', 'Open-sea blue beneath a silver arch.', {
    palette: { bright: '#3f86d8', mid: '#15478f', dark: '#051733' },
    accent: silver,
    gem: '#cfe6ff',
    motif: 'monogram_v304_arch',
  }),
  createSeasonBack('bp_s1_free_skin_40', 'Crimson Pass', 'heritage', 'Deep crimson, crowned in gold.', {
    palette: { bright: '#b82a3c', mid: '#6a0c20', dark: '#1c0208' },
    accent: gold,
    gem: '#ffd9a0',
    motif: 'monogram_v304_crown',
  }),
  createSeasonBack(
    'bp_s1_free_skin_50',
    'Summit Pass',
    'legendary',
    'A silver tiger for whoever walked the whole season.',
    {
      palette: { bright: '#5a6274', mid: '#20242f', dark: '#07080c' },
      accent: silver,
      gem: '#8fe0ff',
      motif: 'tiger_crest',
    },
  ),
  createSeasonBack('bp_s1_premium_skin_5', 'Royal Foil', 'premium', 'Violet silk pressed with silver foil.', {
    palette: { bright: '#8a52c8', mid: '#42207a', dark: '#140626' },
    accent: silver,
    gem: '#f0d4ff',
    motif: 'monogram_v304_crown',
  }),
  createSeasonBack('bp_s1_premium_skin_15', 'Imperial Trim', 'heritage', 'Teal velvet, trimmed in copper.', {
    palette: { bright: '#23868a', mid: '#0b4650', dark: '#02161b' },
    accent: { lift: '#ffe0c4', mid: '#d08a58', shade: '#743e1e' },
    motif: 'monogram_v304_laurel',
  }),
  createSeasonBack('bp_s1_premium_skin_25', 'Heritage Damascene', 'heritage', 'A kolam in gold on midnight plum.', {
    palette: { bright: '#6e2c5c', mid: '#380f30', dark: '#12030f' },
    accent: gold,
    gem: '#ffc8e0',
    motif: 'kolam_lotus_pulli',
  }),
  createSeasonBack('bp_s1_premium_skin_45', 'Aurum Holographic', 'legendary', 'Old gold beneath an orbit of light.', {
    palette: { bright: '#b8862c', mid: '#5c3c0c', dark: '#1c1002' },
    accent: { lift: '#fff6d0', mid: '#f0c860', shade: '#8a5c14' },
    gem: '#fff2b8',
    motif: 'holographic_orbit',
  }),
])

/**
 * Ids must be unique: with a duplicate, the map would keep only the later record, while the list
 * would still contain both.
 */
const byId = new Map(SEASON_CARD_BACKS.map((record) => [record.id, record]))

/**
 * Accepts a value of any type, so callers need not check it first. Anything but a string gives
 * `undefined`, and so does an id that is not in the list.
 */
export const findSeasonCardBack = (id: unknown): CardBackRecord | undefined =>
  typeof id === 'string' ? byId.get(id) : undefined

/**
 * Being a function declaration, this can be called by the list above it; a `const` arrow function
 * would fail there.
 */
function createSeasonBack(
  id: string,
  name: string,
  rarity: CardBackRarity,
  tagline: string,
  style: SeasonBackColours,
): CardBackRecord {
  // The order of the fields matters: `gem: null` precedes the spread, so a gem in `style` replaces
  // it. `isAnimated` follows from the motif, so "Aurum Holographic" is animated and "Summit Pass"
  // with its tiger is not. The name "Onyx Pass" becomes "Season 1 · Onyx Pass". The freeze covers
  // only the record itself, not the palette and accent inside it.
  return Object.freeze({
    id,
    name: `Season 1 · ${name}`,
    tagline,
    rarity,
    gem: null,
    ...style,
    isAnimated: style.motif === 'holographic_orbit',
    signatureCopy: 'A reward of the first season pass. It was never sold, and it stays with those who earned it.',
  })
}
