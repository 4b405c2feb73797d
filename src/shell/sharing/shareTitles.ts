// The build also imports this module in Node, so it must not use browser APIs.

/** Titles of shared links to the landing pages, by game. */
export const SHARE_TITLES = {
  velmora304: 'Velmora 304 — the partnership card game of South Asia',
  kestani29: 'Kestani 29 — the game of Jacks and nerve',
  zoze: 'Sarvel — name the trump, win the deal',
} as const
