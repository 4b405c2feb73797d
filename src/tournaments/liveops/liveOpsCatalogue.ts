type Palette = Readonly<Record<'bgStart' | 'bgMid' | 'bgEnd' | 'gold' | 'accent', string>>

const palette = (bgStart: string, bgMid: string, bgEnd: string, gold: string, accent: string): Palette =>
  Object.freeze({ bgStart, bgMid, bgEnd, gold, accent })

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

export type LiveOpsBannerEvent = {
  readonly id: string
  readonly name: string
  readonly tagline: string
  /** Both ends belong to the event. */
  readonly startsAtIso: string
  readonly endsAtIso: string
  readonly banner: {
    readonly palette: keyof typeof LIVEOPS_PALETTES
    readonly eyebrow: string
    readonly headline: string
    readonly body: string
    readonly cta?: { readonly label: string; readonly href: string }
  }
  /** Planned for the event. Nothing pays them yet, so no text promises them. */
  readonly rewards: {
    readonly coinMultiplier: number
    readonly bonusBattlePassXP?: number
    readonly featuredDeck?: string
  }
}

export const LIVEOPS_BANNER_EVENTS: readonly LiveOpsBannerEvent[] = Object.freeze<LiveOpsBannerEvent[]>([
  {
    id: 'evt-2026-05-grand-opening',
    name: 'Grand Opening Week',
    tagline: 'Welcome to Velmora 304.',
    startsAtIso: '2026-05-01T00:00:00Z',
    endsAtIso: '2026-05-08T23:59:59Z',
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
    name: 'Festival Saffron',
    tagline: 'Days of saffron: gilded felt and the festival deck.',
    startsAtIso: '2026-05-22T00:00:00Z',
    endsAtIso: '2026-06-01T23:59:59Z',
    banner: {
      palette: 'saffron',
      eyebrow: 'Live festival',
      headline: 'Festival Saffron',
      body: 'Saffron-silk felt and ochre lacquer: the Festival Saffron deck dresses the table for the season.',
      cta: { label: 'Play the festival table', href: '/private-table' },
    },
    rewards: { coinMultiplier: 1.5, bonusBattlePassXP: 25, featuredDeck: 'saffron_festival' },
  },
  {
    id: 'evt-2026-06-monsoon-week',
    name: 'Monsoon Week',
    tagline: 'Storm-silver felt for the rainy season.',
    startsAtIso: '2026-06-15T00:00:00Z',
    endsAtIso: '2026-06-22T23:59:59Z',
    banner: {
      palette: 'monsoon',
      eyebrow: 'Coming soon · June 15',
      headline: 'Monsoon Week',
      body: 'Cooler tables for the rainy season, with the Monsoon Teal deck to match.',
    },
    rewards: { coinMultiplier: 1.3, featuredDeck: 'monsoon_teal' },
  },
])
