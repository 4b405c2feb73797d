/** The folders of `src/` as layers. Each may import only from itself and from those listed before it. */
export const LAYERS = [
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

/** Folders with the rules of the games: plain TypeScript without browser APIs, React or timers. */
export const PURE_FOLDERS = [
  'engine',
  'game29/rules',
  'game29/match',
  'game29/players',
  'game29/view',
  'zoze/rules',
  'zoze/players',
]
