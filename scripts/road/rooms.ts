/** The rooms of the application, in the order in which they stand on one another. */
export const ROOMS = [
  'shell',
  'engine',
  'cardart',
  'accounts',
  'economy',
  'store',
  'lobby',
  'table',
  'online',
  'social',
  'tournaments',
  'learn',
  'site',
  'game29',
  'app29',
  'zoze',
  'operator',
  'app',
]

/** The rules of the games: plain TypeScript that knows no browser, no React and no clock. A room, or folders of one. */
export const PURE_PLACES = [
  'engine',
  'game29/rules',
  'game29/match',
  'game29/players',
  'game29/view',
  'zoze/rules',
  'zoze/players',
]
