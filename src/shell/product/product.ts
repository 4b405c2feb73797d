import { isKestaniPage } from './isKestaniContext'
import { isZozePage } from './isZozePage'

/** A product with its own matches, records and rewards. */
export type ProductId = 'velmora304' | 'kestani29'

/** Paths of the pages that exist in both products, by the name of the page. */
type ProductRoutes = Record<
  | 'home'
  | 'lobby'
  | 'play'
  | 'privateTable'
  | 'signIn'
  | 'phoneSignIn'
  | 'guestPlay'
  | 'onboarding'
  | 'matchSummary'
  | 'profile'
  | 'settings'
  | 'friends'
  | 'clubs'
  | 'ranked'
  | 'leaderboards'
  | 'tournaments'
  | 'events'
  | 'replays'
  | 'decks'
  | 'cardBacks'
  | 'store'
  | 'progression'
  | 'seasonPass'
  | 'trophies'
  | 'dailyWheel'
  | 'learn'
  | 'tutorial'
  | 'rules'
  | 'news'
  | 'press'
  | 'support'
  | 'about'
  | 'privacy'
  | 'terms'
  | 'noGambling',
  string
>

/**
 * Everything that differs between the two products of this application. Pages read it instead of comparing product ids.
 */
export type Product = {
  /** Also the prefix of the product's storage keys. */
  readonly id: ProductId
  readonly name: string
  readonly tagline: string
  /** Title of the browser tab for pages without their own title. */
  readonly documentTitle: string
  /** Prefix of the test ids in components that both products use; see `useTestId`. */
  readonly testIdPrefix: string
  readonly routes: ProductRoutes
}

const VELMORA: Product = {
  id: 'velmora304',
  name: 'Velmora 304',
  tagline: 'Four players. Two teams. One hidden trump.',
  documentTitle: 'Velmora 304 — the partnership card game',
  testIdPrefix: '',
  routes: {
    home: '/',
    lobby: '/lobby',
    play: '/game',
    privateTable: '/private-table',
    signIn: '/signin',
    phoneSignIn: '/signin/phone',
    guestPlay: '/play',
    onboarding: '/onboarding',
    matchSummary: '/match-summary',
    profile: '/profile',
    settings: '/settings',
    friends: '/friends',
    clubs: '/clubs',
    ranked: '/ranked',
    leaderboards: '/leaderboards',
    tournaments: '/tournaments',
    events: '/events',
    replays: '/replays',
    decks: '/decks',
    cardBacks: '/card-backs',
    store: '/store',
    progression: '/progression',
    seasonPass: '/battle-pass',
    trophies: '/trophies',
    dailyWheel: '/daily-spin',
    learn: '/learn-304',
    tutorial: '/learn-304/tutorial',
    rules: '/rules',
    news: '/news',
    press: '/press',
    support: '/support',
    about: '/about',
    privacy: '/legal/privacy',
    terms: '/legal/terms',
    noGambling: '/legal/no-gambling',
  },
}

const KESTANI: Product = {
  id: 'kestani29',
  name: 'Kestani 29',
  tagline: 'The game of Jacks and nerve',
  documentTitle: 'Kestani 29 · Orvelle Games',
  testIdPrefix: 'kestani29-',
  routes: {
    home: '/kestani29',
    lobby: '/kestani29/lobby',
    play: '/kestani29/play',
    privateTable: '/kestani29/private-table',
    signIn: '/kestani29/signin',
    phoneSignIn: '/kestani29/phone-signin',
    guestPlay: '/kestani29/guest-play',
    onboarding: '/kestani29/onboarding',
    matchSummary: '/kestani29/match-summary',
    profile: '/kestani29/profile',
    settings: '/kestani29/settings',
    friends: '/kestani29/friends',
    clubs: '/kestani29/clubs',
    ranked: '/kestani29/ranked',
    leaderboards: '/kestani29/leaderboards',
    tournaments: '/kestani29/tournaments',
    events: '/kestani29/events',
    replays: '/kestani29/replays',
    decks: '/kestani29/decks',
    cardBacks: '/kestani29/card-backs',
    store: '/kestani29/store',
    progression: '/kestani29/progression',
    seasonPass: '/kestani29/battle-pass',
    trophies: '/kestani29/trophies',
    dailyWheel: '/kestani29/daily-spin',
    learn: '/kestani29/learn',
    tutorial: '/kestani29/learn/tutorial',
    rules: '/kestani29/rules',
    news: '/kestani29/news',
    press: '/kestani29/press-kit',
    support: '/kestani29/support',
    about: '/kestani29/about',
    privacy: '/kestani29/legal/privacy',
    terms: '/kestani29/legal/terms',
    noGambling: '/kestani29/legal/no-gambling',
  },
}

export const PRODUCTS: Readonly<Record<ProductId, Product>> = { velmora304: VELMORA, kestani29: KESTANI }

/** Returns the product to which the current page belongs. Each domain also serves pages of the other product. */
export const currentProduct = (): Product => (isKestaniPage() ? KESTANI : VELMORA)

/**
 * Returns the name of the game to which the current page belongs: the product's name, or "Sarvel" on the pages of that
 * game.
 */
export const currentGameName = (): string => (isZozePage() ? 'Sarvel' : currentProduct().name)

/** Returns the links of the bottom dock from left to right. */
export const dockRoutesOf = ({ routes }: Product) => ({
  daily: `${routes.progression}?focus=daily`,
  missions: `${routes.progression}?focus=missions`,
  play: routes.play,
  friends: routes.friends,
  profile: routes.profile,
})
