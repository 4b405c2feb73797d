/*
 * Defines the promotions that the banner can show and the colour sets they choose from. Each event
 * combines a time window, which decides when it is current, with the texts for the banner and a
 * palette named by key. The event selection reads the window, and the banner component looks up
 * the palette and renders the texts. Adding a promotion therefore needs only a new entry here, as
 * long as its palette exists.
 */
import { type DatedEvent, wholeDays } from '../calendar/datedEvent'
import { GRAND_OPENING_WEEK } from '../calendar/eventCalendar'

type Palette = Readonly<Record<'bgStart' | 'bgMid' | 'bgEnd' | 'gold' | 'accent', string>>

/**
 * Freezes each palette itself, because freezing the surrounding object protects only its own keys.
 * All five parameters are strings, so the compiler does not notice swapped colours.
 */
const palette = (bgStart: string, bgMid: string, bgEnd: string, gold: string, accent: string): Palette =>
  Object.freeze({ bgStart, bgMid, bgEnd, gold, accent })

/**
 * The keys also form the type of `banner.palette`, so removing one that an event uses is a type
 * error.
 */
export const LIVEOPS_PALETTES = Object.freeze({
  emerald: palette('#0f4731', '#1a7359', '#04140d', '#f1d27a', '#fff5d8'),
  sapphire: palette('#12305e', '#2a5f9e', '#050f22', '#f0d488', '#d6e6ff'),
  ruby: palette('#5c1220', '#a02a3c', '#200408', '#f5d08a', '#ffdcd6'),
  saffron: palette('#6a4810', '#d8a430', '#2a1808', '#f0d878', '#ffe6a0'),
  monsoon: palette('#133e4a', '#3a7a8c', '#051921', '#e0e8c8', '#c8dce0'),
  jade: palette('#0d4a44', '#24887a', '#031815', '#ecdc98', '#d2f4e6'),
  twilight: palette('#2c1f56', '#5b459a', '#0d0820', '#ecd092', '#e4dcff'),
  caravan: palette('#5a3418', '#a4683a', '#1e0f05', '#f4d596', '#ffe8cc'),
  garnet: palette('#4a1030', '#8a2c5c', '#18040f', '#f2cf92', '#ffdcec'),
  ivory: palette('#5c5440', '#9c9070', '#1e1a10', '#f8ecc4', '#fffaea'),
})

/**
 * The inherited `id` is part of the storage key for dismissals. Changing it shows the banner again
 * to players who dismissed it, and reusing an old one keeps a new event hidden from them.
 */
export type LiveOpsBannerEvent = DatedEvent & {
  readonly tagline: string
  readonly banner: {
    readonly palette: keyof typeof LIVEOPS_PALETTES
    readonly eyebrow: string
    readonly headline: string
    readonly body: string
    /**
     * Without it the banner has no link button.
     */
    readonly cta?: { readonly label: string; readonly href: string }
  }
  /** Planned rewards. They are not paid out yet, so no text mentions them. */
  readonly rewards: {
    readonly coinMultiplier: number
    readonly bonusBattlePassXP?: number
    readonly featuredDeck?: string
  }
}

/**
 * Windows may overlap: the event that started first is shown until it ends, and list order matters
 * only for equal starts. The banner test takes the first two entries by position.
 */
export const LIVEOPS_BANNER_EVENTS: readonly LiveOpsBannerEvent[] = Object.freeze<LiveOpsBannerEvent[]>([
  {
    id: 'evt-2026-06-grand-opening',
    title: 'Grand Opening Week',
    tagline: 'Welcome to Velmora 304.',
    ...GRAND_OPENING_WEEK,
    banner: {
      palette: 'emerald',
      eyebrow: 'Launch week',
      headline: 'Grand Opening Week',
      body: 'The tables are open. Thank you for being here from the first hand.',
    },
    rewards: { coinMultiplier: 2 },
  },
  {
    id: 'evt-2026-05-saffron-festival',
    title: 'Festival Saffron',
    tagline: 'Days of saffron: gilded felt and the festival deck.',
    ...wholeDays('2026-05-22', '2026-06-01'),
    banner: {
      palette: 'saffron',
      eyebrow: 'Live festival',
      headline: 'Festival Saffron',
      body: 'Saffron-silk felt and ochre lacquer: with the Festival Saffron deck the festival lies on your table.',
      cta: { label: 'See the festival deck', href: '/decks' },
    },
    rewards: { coinMultiplier: 1.5, bonusBattlePassXP: 25, featuredDeck: 'saffron_festival' },
  },
  {
    id: 'evt-2026-06-monsoon-week',
    title: 'Monsoon Week',
    tagline: 'Storm-silver felt for the rainy season.',
    ...wholeDays('2026-06-15', '2026-06-22'),
    banner: {
      palette: 'monsoon',
      eyebrow: 'This week',
      headline: 'Monsoon Week',
      body: 'For the rainy season: the Monsoon deck cools every table that you lay it on.',
    },
    rewards: { coinMultiplier: 1.3, featuredDeck: 'monsoon_teal' },
  },
])
