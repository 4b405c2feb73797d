/*
 * Builds the browser tab's title from a URL's path. The path is first reduced to its pattern in
 * the list of pages, and the pattern is then looked up in a table of names. The name is followed
 * by that of the current game, which keeps `/lobby` and `/zoze/lobby` apart although both are
 * called "Lobby". A page without a name gets the title of the current product.
 */
import { currentGameName, currentProduct } from '../shell/product/product'
import { SHARE_TITLES } from '../shell/sharing/shareTitles'
import { pagePathAt } from './pagePathAt'

/** The name of each page of 304 and Zoze in the browser tab. The pages of Kestani 29 set their titles themselves. */
const PAGE_NAMES: Readonly<Record<string, string>> = {
  '/launch': 'Start',
  '/signin': 'Sign in',
  '/signin/phone': 'Sign in with phone',
  '/auth/native-callback': 'Signing in',
  '/play': 'Play as guest',
  '/onboarding': 'First steps',
  '/lobby': 'Lobby',
  '/game': 'Table',
  '/match-summary': 'Match summary',
  '/private-table': 'Private table',
  '/private-room/:roomId': 'Waiting room',
  '/r/:code': 'Invitation',
  '/profile': 'Profile',
  '/friends': 'Friends',
  '/clubs': 'Clubs',
  '/ranked': 'Ranked ladder',
  '/leaderboards': 'Leaderboards',
  '/tournaments': 'Tournaments',
  '/events': 'Events',
  '/replays': 'Replays',
  '/decks': 'Decks',
  '/card-backs': 'Card backs',
  '/store': 'Store',
  '/progression': 'Progression',
  '/battle-pass': 'Season pass',
  '/trophies': 'Trophies',
  '/daily-spin': 'Daily wheel',
  '/settings': 'Settings',
  '/rules': 'Rules',
  '/learn-304': 'Learn 304',
  '/learn-304/tutorial': 'Tutorial',
  '/news': 'News',
  '/news/:slug': 'News post',
  '/press': 'Press kit',
  '/support': 'Support',
  '/about': 'About',
  '/legal/privacy': 'Privacy policy',
  '/legal/terms': 'Terms of service',
  '/legal/no-gambling': 'No-gambling policy',
  '/zoze/lobby': 'Lobby',
  '/zoze/play': 'Table',
  '/zoze/match-summary': 'Match summary',
  '/zoze/settings': 'Settings',
  '/founder': 'Founder hub',
  '/founder/kpis': 'KPIs',
  '/founder/ads-ops': 'Advertising',
  '/founder/closed-testing': 'Closed test',
  '/preview/premium-table': 'Table design',
  '/preview/playtable': 'Table states',
  '/preview/card-back-showcase': 'Card backs in play',
  '/proof/peek-mute': 'Muted players',
  '/proof/invite-hold': 'Held invitations',
}

/** Returns the title of the browser tab for a page. */
export function pageTitleAt(pathname: string): string {
  if (pathname === '/zoze') return SHARE_TITLES.zoze
  // `/news/summer-cup` is looked up as `/news/:slug` and becomes "News post", followed by the
  // game's name. The keys of `PAGE_NAMES` must therefore be spelled exactly like those of the page
  // lists, including the parameter's name.
  const name = PAGE_NAMES[pagePathAt(pathname) ?? '']
  // `/kestani29/lobby` is a known page but has no entry in `PAGE_NAMES`, so it ends here with the
  // product's title.
  return name ? `${name} — ${currentGameName()}` : currentProduct().documentTitle
}
