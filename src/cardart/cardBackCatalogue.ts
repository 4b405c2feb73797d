/*
 * Holds the fixed list of card backs and answers questions about ids: whether one is in the
 * catalogue, whether it can be equipped, and which record to draw for it. Lookups try the
 * catalogue first, through a map built from it, and then the season card backs. The records are
 * frozen when the module loads, so all users share the same objects. The last statement compares
 * the list with the ids on sale, and a mismatch makes the import fail.
 */
import { findSeasonCardBack } from './seasonCardBacks'

/**
 * Has effects beyond display: cardBackStore counts every catalogue record marked 'starter' as
 * owned by default. A new rarity must also be added to CARD_BACK_RARITY_ORDER, or indexOf returns
 * -1 and its records sort before all others.
 */
export type CardBackRarity = 'starter' | 'premium' | 'heritage' | 'legendary'

export type CardBackMotif =
  | 'monogram_v304'
  | 'monogram_v304_laurel'
  | 'monogram_v304_arch'
  | 'monogram_v304_crown'
  | 'monogram_v304_compass'
  | 'kolam_lotus_pulli'
  | 'tiger_crest'
  | 'holographic_orbit'

export interface CardBackRecord {
  /**
   * Part of the names of the SVG definitions and also the value stored on the player's device. If
   * an id is renamed, a stored choice becomes unknown and the default card back is shown instead.
   */
  readonly id: string
  readonly name: string
  readonly tagline: string
  readonly rarity: CardBackRarity
  /** Colours of the background, from the bright centre to the dark edge. */
  readonly palette: { readonly bright: string; readonly mid: string; readonly dark: string }
  /** Colours of frames, letters and ornaments. */
  readonly accent: { readonly lift: string; readonly mid: string; readonly shade: string }
  /**
   * Null if the design has no stone. Motifs then leave the stone out or use another colour, so
   * they must handle both cases.
   */
  readonly gem: string | null
  readonly motif: CardBackMotif
  readonly isAnimated: boolean
  readonly signatureCopy: string
}

/**
 * Must belong to a 'starter' record, so that the default card back is among those every player
 * owns.
 */
export const DEFAULT_CARD_BACK_ID = 'back_classic'

/** All card backs in the shop, in display order. */
export const cardBackCatalog: readonly CardBackRecord[] = deepFreeze([
  {
    id: 'back_classic',
    name: 'Midnight Sapphire',
    tagline: 'Deep navy lacquer with gold filigree — the Velmora 304 signature.',
    rarity: 'starter',
    palette: { bright: '#1c4f8a', mid: '#0a2855', dark: '#02091a' },
    accent: { lift: '#fff6c8', mid: '#b88324', shade: '#3a2606' },
    gem: null,
    motif: 'monogram_v304',
    isAnimated: false,
    signatureCopy:
      'The night-sky lacquer of the original Velmora deck. Deep sapphire field, hand-laid gold damask, V·304 monogram set in sculpted relief.',
  },
  {
    id: 'back_emerald',
    name: 'Emerald Royale',
    tagline: 'Velvet emerald felt with antique gold-leaf trim.',
    rarity: 'starter',
    palette: { bright: '#1d7a4e', mid: '#0a3a26', dark: '#02110a' },
    accent: { lift: '#f6dc8a', mid: '#c9962f', shade: '#6a4a14' },
    gem: null,
    motif: 'monogram_v304_laurel',
    isAnimated: false,
    signatureCopy:
      "The classic gentleman's-club green. Velvet-emerald base with gold-leaf trim — the colour of every back-room game that ever mattered.",
  },
  {
    id: 'back_onyx_platinum',
    name: 'Onyx Platinum',
    tagline: 'Obsidian field, cool platinum filigree, gallery-clean.',
    rarity: 'starter',
    palette: { bright: '#3a3a44', mid: '#14141a', dark: '#04040a' },
    accent: { lift: '#f0f0f8', mid: '#b8b8c8', shade: '#585864' },
    gem: null,
    motif: 'monogram_v304',
    isAnimated: false,
    signatureCopy:
      'Obsidian under museum light. Cool platinum filigree, no warmth, no theatre — the back you choose when the game itself is the show.',
  },
  {
    id: 'back_crimson_lacquer',
    name: 'Crimson Lacquer',
    tagline: 'Saigon lacquer red with rose-gold filigree and a pulse of pearl.',
    rarity: 'premium',
    palette: { bright: '#a8182a', mid: '#5e0e1a', dark: '#1a0306' },
    accent: { lift: '#f6c4a8', mid: '#d99078', shade: '#7e4128' },
    gem: '#fff0d2',
    motif: 'monogram_v304_arch',
    isAnimated: false,
    signatureCopy:
      'Lacquer-red base hand-tinted under rose-gold light. A pearl cabochon at the heart of the monogram catches every reveal.',
  },
  {
    id: 'back_royal',
    name: 'Ruby Imperial',
    tagline: 'Imperial ruby velvet, crown monogram, antique brass rim.',
    rarity: 'premium',
    palette: { bright: '#c93040', mid: '#7a0c18', dark: '#220308' },
    accent: { lift: '#ffe89a', mid: '#d8a83a', shade: '#7a4f12' },
    gem: '#ff8090',
    motif: 'monogram_v304_crown',
    isAnimated: false,
    signatureCopy:
      'Imperial ruby velvet under court light. The V·304 monogram wears a small crown — ruby cabochon set, brass rim, lacquer field.',
  },
  {
    id: 'back_gold_trim',
    name: 'Cognac Damascene',
    tagline: 'Warm cognac field with full damascene gold inlay.',
    rarity: 'premium',
    palette: { bright: '#7a4818', mid: '#3e2208', dark: '#150c02' },
    accent: { lift: '#fff0c8', mid: '#deaa48', shade: '#7a5414' },
    gem: null,
    motif: 'monogram_v304_compass',
    isAnimated: false,
    signatureCopy:
      "Cognac field with full damascene inlay — the gold pattern runs edge-to-edge, an Old-World workshop's signature move.",
  },
  {
    id: 'back_kolam',
    name: 'Kolam Heritage',
    tagline: 'Eight-petal kolam mandala — the Velmora house signature.',
    rarity: 'heritage',
    palette: { bright: '#5e2418', mid: '#34120a', dark: '#100502' },
    accent: { lift: '#fff0c8', mid: '#e8c068', shade: '#7a5418' },
    gem: '#f0d290',
    motif: 'kolam_lotus_pulli',
    isAnimated: false,
    signatureCopy:
      'An eight-petal kolam drawn with rice-flour precision, centred on a single pulli dot. The pattern Velmora households trace at the door every morning — luck, geometry, identity.',
  },
  {
    id: 'back_royal_tiger',
    name: 'Royal Tiger',
    tagline: 'Tiger crest on midnight sapphire, gold-leaf border.',
    rarity: 'legendary',
    palette: { bright: '#1c4f8a', mid: '#0a2855', dark: '#02091a' },
    accent: { lift: '#ffe89a', mid: '#e0a830', shade: '#8a5e18' },
    gem: '#ff8030',
    motif: 'tiger_crest',
    isAnimated: false,
    signatureCopy:
      'A stylised tiger crest — claws struck in gold leaf, eye set with a single amber gem. Reserved for players who command the table.',
  },
  {
    id: 'back_night',
    name: 'Obsidian Holographic',
    tagline: 'Obsidian field with a living holographic orbit. Legendary.',
    rarity: 'legendary',
    palette: { bright: '#0a1430', mid: '#040818', dark: '#010206' },
    accent: { lift: '#a8f0ff', mid: '#6a8cff', shade: '#2a3a8c' },
    gem: '#c8a0ff',
    motif: 'holographic_orbit',
    isAnimated: true,
    signatureCopy:
      'An obsidian field beneath a slow-rotating holographic orbit — iridescent at every angle, never the same twice. The most coveted back in the catalog.',
  },
])

/**
 * Cannot go out of date, because the array is frozen before its length is read.
 */
export const CARD_BACK_COUNT = cardBackCatalog.length

/**
 * The position in this list is the sort rank used by compareCardBacks.
 */
export const CARD_BACK_RARITY_ORDER: readonly CardBackRarity[] = ['starter', 'premium', 'heritage', 'legendary']

/** Ids of the card backs that the server sells. */
const PURCHASABLE_IDS = [
  'back_classic',
  'back_emerald',
  'back_onyx_platinum',
  'back_crimson_lacquer',
  'back_royal',
  'back_gold_trim',
  'back_kolam',
  'back_royal_tiger',
  'back_night',
]

/**
 * Holds the same objects as the catalogue, not copies. The lookup by identity in compareCardBacks
 * therefore also works for records that come from this map.
 */
const byId = new Map(cardBackCatalog.map((record) => [record.id, record]))

/**
 * Accepts any value, so that data from storage can be checked without a cast. Ids of season card
 * backs give false here.
 */
export function isCatalogueCardBackId(id: unknown): id is string {
  return typeof id === 'string' && byId.has(id)
}

/** Returns whether a card back with this id can be equipped. This includes the card backs of the season pass. */
export function isEquippableCardBackId(id: unknown): id is string {
  return isCatalogueCardBackId(id) || findSeasonCardBack(id) !== undefined
}

/** Returns the card back with this id; the default one if the id is missing or unknown. */
export function getCardBackVisual(id?: string | null): CardBackRecord {
  // The last fallback goes by position and not by DEFAULT_CARD_BACK_ID, so the default record has
  // to stay first in the catalogue.
  return byId.get(id ?? '') ?? findSeasonCardBack(id) ?? cardBackCatalog[0]
}

/**
 * Sorts by rarity, then by catalogue position: equal rarities give 0, which lets the second
 * difference decide. back_royal against back_kolam gives 1 - 2 = -1, while back_emerald against
 * back_classic gives 0 and then 1 - 0 = 1. A record outside the catalogue has position -1 and so
 * comes before catalogue records of the same rarity.
 */
export function compareCardBacks(a: CardBackRecord, b: CardBackRecord): number {
  return (
    CARD_BACK_RARITY_ORDER.indexOf(a.rarity) - CARD_BACK_RARITY_ORDER.indexOf(b.rarity) ||
    cardBackCatalog.indexOf(a) - cardBackCatalog.indexOf(b)
  )
}

/**
 * Throws unless the list has exactly one record for each id on sale. The parameter lets tests pass
 * in lists that do not match.
 */
export function assertCardBackCatalog(catalog: readonly { readonly id: string }[] = cardBackCatalog): void {
  for (const id of PURCHASABLE_IDS)
    if (!catalog.some((record) => record.id === id)) throw new Error(`cardBackCatalog: missing visual for id=${id}`)
  // Every id has been found by now and the ids are distinct, so equal lengths rule out both extra
  // and duplicate records.
  if (catalog.length !== PURCHASABLE_IDS.length)
    throw new Error(`cardBackCatalog: visual count ${catalog.length} ≠ id count ${PURCHASABLE_IDS.length}`)
}

/**
 * Freezes the records in place and returns the same array. Object.freeze is shallow, so each
 * nested object needs its own call; a new field that holds an object must be added here. Being a
 * function declaration, it can be called further up, where the catalogue is built.
 */
function deepFreeze(records: CardBackRecord[]): readonly CardBackRecord[] {
  for (const record of records) {
    Object.freeze(record.palette)
    Object.freeze(record.accent)
    Object.freeze(record)
  }
  // Sorting or reversing the catalogue in place now throws, so callers have to copy it first.
  return Object.freeze(records)
}

// Has to come after PURCHASABLE_IDS, which cannot be read before its declaration has run.
assertCardBackCatalog()
