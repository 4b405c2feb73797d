/*
 * Provides a deck's colours as CSS variables for the inline styles of the table. The map is built
 * once, when the module loads, from the deck catalogue without its default deck and from the
 * season felts. Each entry has one set of variables for the artboard and one for its surroundings,
 * and `PlayTableStage` puts them on the two elements.
 */
import type { CSSProperties } from 'react'
import { DECK_CATALOG, DEFAULT_DECK_ID, type DeckPalette } from '../../economy/catalogues/deckCatalogue'
import { SEASON_FELTS } from '../../economy/catalogues/tableSkins'

/**
 * `CSSProperties` alone does not accept custom properties, so the template key adds those that
 * start with `--pt-`.
 */
type Colours = CSSProperties & Readonly<Record<`--pt-${string}`, string>>

interface DeckColours {
  artboard: Colours
  /** The colours around the artboard. Decks whose felt would clash with the page have neutral colours. */
  outerTable: Colours
}

const DECKS_WITH_COLOURED_SURROUNDINGS: ReadonlySet<string> = new Set([
  'monsoon_teal',
  'garnet_imperial',
  'jade_pavilion',
  'saffron_festival',
  'twilight_lavender',
  'caravan_bronze',
])

function coloursOf(palette: DeckPalette): Colours {
  return {
    '--pt-felt-1': palette.felt1,
    '--pt-felt-2': palette.felt2,
    '--pt-felt-3': palette.felt3,
    '--pt-back-1': palette.back1,
    '--pt-back-2': palette.back2,
    '--pt-back-3': palette.back3,
    '--pt-gold': palette.gold,
    '--pt-gold-2': palette.gold2,
    '--pt-gold-3': palette.gold3,
    '--pt-inlay': palette.gold,
    '--pt-inlay-2': palette.gold2,
    '--pt-inlay-3': palette.gold3,
  }
}

function outerTableOf(id: string, { felt1, felt2, felt3 }: DeckPalette): Colours {
  // Without `--pt-shell-…` variables the surroundings keep the colours of the style sheet, and the
  // filter makes them greyer and darker.
  if (!DECKS_WITH_COLOURED_SURROUNDINGS.has(id)) return { '--pt-shell-filter': 'grayscale(0.85) brightness(0.66)' }
  return { '--pt-shell-1': felt1, '--pt-shell-2': felt2, '--pt-shell-3': felt3 }
}

/**
 * The season felts come last, so with equal ids their entry would replace that of the deck.
 */
const COLOURS: ReadonlyMap<string, DeckColours> = new Map(
  [...DECK_CATALOG.filter((deck) => deck.id !== DEFAULT_DECK_ID), ...SEASON_FELTS].map(({ id, palette }) => [
    id,
    { artboard: coloursOf(palette), outerTable: outerTableOf(id, palette) },
  ]),
)

/** Returns a deck's colours, which override those of the table tier. The default deck has none. */
export function deckColours(deckId: string | undefined): DeckColours | undefined {
  // An unknown id also gives undefined, just like the default deck.
  return deckId === undefined ? undefined : COLOURS.get(deckId)
}
