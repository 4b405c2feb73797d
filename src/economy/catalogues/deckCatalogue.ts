/*
 * Holds the table decks with their prices and colours, and offers an id check, a sort order and a
 * conversion to CSS variables. The rows pass through `palette` and then `deck` while the module
 * loads, which leaves the list, each deck and each palette frozen. The id index is made from the
 * finished list. Both helpers are function declarations, so they can be called above the place
 * where they are defined.
 */
import type { CSSProperties } from 'react'

export type DeckRarity = 'starter' | 'premium' | 'legendary'

export type DeckPalette = {
  /** Colour at the centre of the felt. */
  readonly felt1: string
  /** Colour at 70 % of the felt's radius. */
  readonly felt2: string
  /** Colour at the edge of the felt. */
  readonly felt3: string
  /** Colour of card backs in their light corner. */
  readonly back1: string
  /** Colour of card backs in the middle. */
  readonly back2: string
  /** Colour of card backs in their dark corner. */
  readonly back3: string
  /** Gold of borders. */
  readonly gold: string
  /** Brighter gold of rims and text. */
  readonly gold2: string
  /** Darker gold at the end of gradients. */
  readonly gold3: string
}

export type DeckTheme = {
  /**
   * Has to be unique, because the index below is keyed by it.
   */
  readonly id: string
  readonly name: string
  readonly tagline: string
  /**
   * Decides two things: the first sort key in `compareDecks` and, through `deck`, whether each
   * player owns the deck. Changing a deck from `starter` to `premium` therefore also removes it
   * from the decks owned by default.
   */
  readonly rarity: DeckRarity
  /**
   * Does not affect ownership: a `starter` deck with a price above 0 would still be unlocked by
   * default.
   */
  readonly unlockCoins: number
  /** True if every player owns the deck. */
  readonly defaultUnlocked: boolean
  readonly palette: DeckPalette
}

/**
 * Has to match an entry in the catalogue, which the compiler does not check. The entry is a
 * `starter` deck, so each player owns the default.
 */
export const DEFAULT_DECK_ID = 'emerald_gold'

/**
 * The tuple has exactly three entries, so a row with a missing colour does not compile. The type
 * also serves for card backs and golds.
 */
type FeltColours = readonly [string, string, string]

/**
 * The rows are not in display order: Monsoon for 1800 follows a legendary deck for 4500. The array
 * is frozen, so `sort` on it would throw; copy it first, then sort with `compareDecks`.
 */
export const DECK_CATALOG: readonly DeckTheme[] = Object.freeze([
  deck({
    id: 'emerald_gold',
    name: 'Emerald Royale',
    tagline: 'The original Velmora 304 felt — emerald velvet, gold-leaf trim.',
    rarity: 'starter',
    unlockCoins: 0,
    palette: palette(
      ['#16784f', '#0a4a33', '#032016'],
      ['#1c4f8a', '#0a2855', '#02091a'],
      ['#c9962f', '#f1d27a', '#8a6418'],
    ),
  }),
  deck({
    id: 'sapphire_brass',
    name: 'Sapphire Brass',
    tagline: 'Deep ocean blue felt with warm brushed-brass trim.',
    rarity: 'starter',
    unlockCoins: 0,
    palette: palette(
      ['#1a3f78', '#0d2349', '#04101f'],
      ['#3a6a3c', '#1d3a20', '#040d05'],
      ['#d8a83a', '#f6dc8a', '#8e6418'],
    ),
  }),
  deck({
    id: 'onyx_platinum',
    name: 'Onyx Platinum',
    tagline: 'Obsidian felt with cool platinum highlights.',
    rarity: 'starter',
    unlockCoins: 0,
    palette: palette(
      ['#26262c', '#14141a', '#06060a'],
      ['#5a5a66', '#2a2a32', '#0a0a0e'],
      ['#b8b8c8', '#e6e6f0', '#787884'],
    ),
  }),
  deck({
    id: 'ruby_rose_gold',
    name: 'Ruby & Rose Gold',
    tagline: 'Crimson silk felt with rose-gold filigree.',
    rarity: 'premium',
    unlockCoins: 1500,
    palette: palette(
      ['#5e0e1a', '#370810', '#150306'],
      ['#324d6a', '#172538', '#040810'],
      ['#d99078', '#f4c4a8', '#8a4830'],
    ),
  }),
  deck({
    id: 'midnight_indigo',
    name: 'Midnight Indigo',
    tagline: 'Royal-indigo damask with antique gold trim.',
    rarity: 'premium',
    unlockCoins: 1500,
    palette: palette(
      ['#241544', '#140828', '#06030e'],
      ['#7c5a1e', '#42300e', '#120c02'],
      ['#d8b248', '#f6e09a', '#8a6818'],
    ),
  }),
  deck({
    id: 'cognac_brass',
    name: 'Cognac Lounge',
    tagline: 'Warm tobacco felt with antique brass trim.',
    rarity: 'premium',
    unlockCoins: 2000,
    palette: palette(
      ['#5a3a14', '#321e08', '#150c02'],
      ['#2c4a3a', '#142318', '#040a06'],
      ['#deaa48', '#f6d68a', '#8a5e18'],
    ),
  }),
  deck({
    id: 'forest_antique',
    name: 'Forest Heritage',
    tagline: 'Deep forest velvet with antique gold rim.',
    rarity: 'premium',
    unlockCoins: 2000,
    palette: palette(
      ['#1d3a1e', '#0e1f10', '#040a04'],
      ['#5e3a14', '#321e08', '#0c0602'],
      ['#caa040', '#eccc78', '#7e5e18'],
    ),
  }),
  deck({
    id: 'ivory_champagne',
    name: 'Ivory & Champagne',
    tagline: 'Pale champagne felt with rose-gold accent — gallery edition.',
    rarity: 'legendary',
    unlockCoins: 4500,
    palette: palette(
      ['#5a4f3a', '#322a1c', '#14110a'],
      ['#7a5a32', '#42310e', '#120c02'],
      ['#f0d8a8', '#fff0c8', '#a8884c'],
    ),
  }),
  deck({
    id: 'monsoon_teal',
    name: 'Monsoon',
    tagline: 'Storm-silver felt with teal-jade trim — monsoon at dusk.',
    rarity: 'premium',
    unlockCoins: 1800,
    palette: palette(
      ['#2a5a6a', '#133e4a', '#051921'],
      ['#7a5828', '#423018', '#120c02'],
      ['#b8c8a8', '#e0e8c8', '#6a7858'],
    ),
  }),
  deck({
    id: 'garnet_imperial',
    name: 'Garnet Imperial',
    tagline: "Wine-velvet felt with burnished brass — a sommelier's table.",
    rarity: 'premium',
    unlockCoins: 1800,
    palette: palette(
      ['#3e0a1c', '#260612', '#100208'],
      ['#1a3f5a', '#0d2030', '#02080d'],
      ['#c4923a', '#e8c578', '#7a5a18'],
    ),
  }),
  deck({
    id: 'jade_pavilion',
    name: 'Jade Pavilion',
    tagline: 'Cool jade felt with carved ivory trim — a temple courtyard.',
    rarity: 'premium',
    unlockCoins: 2000,
    palette: palette(
      ['#2f6e4e', '#1a4a30', '#07180e'],
      ['#8a7448', '#4a3e22', '#161208'],
      ['#e8e0c8', '#fff5e0', '#8a8268'],
    ),
  }),
  deck({
    id: 'saffron_festival',
    name: 'Festival Saffron',
    tagline: 'Saffron-silk felt with ochre lacquer — Pongal in fabric.',
    rarity: 'premium',
    unlockCoins: 2500,
    palette: palette(
      ['#a87a18', '#6a4810', '#2a1808'],
      ['#4a1a1a', '#2a0d0d', '#0a0303'],
      ['#f0d878', '#ffe6a0', '#8a6818'],
    ),
  }),
  deck({
    id: 'twilight_lavender',
    name: 'Twilight Lavender',
    tagline: 'Soft-lavender felt with silver-violet — the hour after sunset.',
    rarity: 'premium',
    unlockCoins: 2000,
    palette: palette(
      ['#5a4878', '#322a48', '#100a18'],
      ['#7a8a98', '#424a58', '#0a0c12'],
      ['#d8c8e8', '#f0e0f8', '#786890'],
    ),
  }),
  deck({
    id: 'caravan_bronze',
    name: 'Caravan Bronze',
    tagline: 'Sand-bronze felt with copper and amber — caravan gold.',
    rarity: 'legendary',
    unlockCoins: 4500,
    palette: palette(
      ['#6e5828', '#3e2e10', '#160c02'],
      ['#2a4a2a', '#14250e', '#040a06'],
      ['#d89858', '#f0bc88', '#8a5828'],
    ),
  }),
])

const itemById = new Map(DECK_CATALOG.map((theme) => [theme.id, theme]))

/**
 * Accepts a value of any type and narrows it to `string` on success. `null`, numbers and unknown
 * ids give false. A `Map` also rejects names such as `constructor`, which an `in` check on a plain
 * object would accept.
 */
export function isCatalogueDeckId(id: unknown): id is string {
  return typeof id === 'string' && itemById.has(id)
}

/**
 * The position is the rank: 0, 1 or 2. A rarity that is missing here would get -1 from `indexOf`
 * and sort before `starter`, and the compiler would not report it.
 */
const RARITY_ORDER: readonly DeckRarity[] = ['starter', 'premium', 'legendary']

/** Sorts decks by rarity, price and name. */
export function compareDecks(a: DeckTheme, b: DeckTheme): number {
  // A difference of 0 is falsy, so `||` moves on to the next key. Midnight Indigo and Ruby & Rose
  // Gold are both premium at 1500, so the names decide: the last line gives 0 - 1 = -1 and
  // Midnight Indigo comes first. Equal names give 0.
  return (
    RARITY_ORDER.indexOf(a.rarity) - RARITY_ORDER.indexOf(b.rarity) ||
    a.unlockCoins - b.unlockCoins ||
    // Plain comparison, because a locale-aware one is noticeably slow on phones.
    Number(a.name > b.name) - Number(a.name < b.name)
  )
}

/** Returns the palette as CSS variables. */
export function deckPaletteStyle({ palette }: DeckTheme): CSSProperties & Record<`--deck-${string}`, string> {
  // The variable names are plain strings that style rules have to repeat exactly. Custom
  // properties are inherited, so setting them on one element also reaches its descendants. The
  // return type adds the `--deck-` keys because `CSSProperties` does not accept custom properties
  // by itself.
  return {
    '--deck-felt-1': palette.felt1,
    '--deck-felt-2': palette.felt2,
    '--deck-felt-3': palette.felt3,
    '--deck-back-1': palette.back1,
    '--deck-back-2': palette.back2,
    '--deck-back-3': palette.back3,
    '--deck-gold': palette.gold,
    '--deck-gold-2': palette.gold2,
    '--deck-gold-3': palette.gold3,
  }
}

/**
 * `Omit` stops rows from setting `defaultUnlocked` themselves, so it cannot disagree with the
 * rarity: `sapphire_brass` gets true and `ruby_rose_gold` gets false.
 */
function deck(theme: Omit<DeckTheme, 'defaultUnlocked'>): DeckTheme {
  return Object.freeze({ ...theme, defaultUnlocked: theme.rarity === 'starter' })
}

/**
 * The order of the arguments matters: felt, card back, gold. All three have the same type, so
 * swapped rows would compile and show the wrong colours. Felt and back run from light to dark, but
 * gold starts with the middle tone: for `emerald_gold`, `gold2` is the brighter `#f1d27a` and
 * `gold3` the darker `#8a6418`.
 */
function palette(
  [felt1, felt2, felt3]: FeltColours,
  [back1, back2, back3]: FeltColours,
  [gold, gold2, gold3]: FeltColours,
): DeckPalette {
  // Frozen here because the freeze in `deck` is shallow and does not reach the palette.
  return Object.freeze({ felt1, felt2, felt3, back1, back2, back3, gold, gold2, gold3 })
}
