/*
 * Builds the web address and the invitation sentence for each game. The addresses are functions,
 * so the origin is looked up at each call and not when the module loads. Callers that pass no game
 * get Velmora 304.
 */
import { KESTANI_ORIGIN, MAKER_ORIGIN } from '../product/hosts'
import type { ProductId } from '../product/product'
import { productOrigin } from './siteOrigin'

export type SiblingApp = ProductId | 'zoze'

const INVITE_TEXTS: Record<SiblingApp, string> = {
  velmora304: 'Try Velmora 304 — four players, two teams and one hidden trump',
  kestani29: 'Try Kestani 29 — the quick partnership game where Jacks rule',
  zoze: 'Try Sarvel — a fast race to seven tricks for two teams',
}

/** Public URL of each game. A game without its own site is a page of this site. */
const SITE_URLS: Record<SiblingApp, () => string> = {
  velmora304: () => `${productOrigin()}/`,
  kestani29: () => (KESTANI_ORIGIN ? `${KESTANI_ORIGIN}/` : `${productOrigin()}/kestani29`),
  zoze: () => `${MAKER_ORIGIN ?? productOrigin()}/zoze`,
}

export const siblingAppUrl = (game: SiblingApp = 'velmora304') => SITE_URLS[game]()

/**
 * The link loses its final slash here: an address ending in "/zoze" stays as it is, while "/"
 * after a bare origin is dropped.
 */
export const siblingAppPitch = (game: SiblingApp = 'velmora304') =>
  `${INVITE_TEXTS[game]}. Play free at ${siblingAppUrl(game).replace(/\/$/, '')}`
