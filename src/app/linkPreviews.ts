// The build imports this module in Node, so it must not use browser APIs.
import { REFERRAL_COINS } from '../economy/catalogues/prices.ts'
import { SHARE_TITLES } from '../shell/sharing/shareTitles.ts'

/** What messengers and search engines show for a link to a page. */
export type LinkPreview = {
  path: string
  title: string
  description: string
  /** File in public/share/, without the extension. scripts/assets/sharePictures.tsx draws it. */
  picture: string
}

/** The preview of all pages that are not in the list below. */
export const DEFAULT_PREVIEW: LinkPreview = {
  path: '/',
  title: SHARE_TITLES.velmora304,
  description:
    'Four players, two teams, one hidden trump. Play 304 against clever opponents or with friends at a private table.',
  picture: 'velmora304',
}

const TABLE_INVITATION = {
  title: 'Your seat is free — join my table at Velmora 304',
  description: 'Your friends wait at a private table. Open the link to take your seat: free, without an account.',
  picture: 'table',
}

/** The pages that players share. The build writes an HTML file with its own preview for each of them. */
export const LINK_PREVIEWS: readonly LinkPreview[] = [
  // The trailing slash is part of the shared link, which continues with a query.
  {
    path: '/invite/',
    title: 'Play Velmora 304 with me',
    description: `Four players, two teams, one hidden trump. Sign up through this link, and we both get ${REFERRAL_COINS.toLocaleString('en-US')} coins.`,
    picture: 'invitation',
  },
  { path: '/private-table', ...TABLE_INVITATION },
  // Also for all paths below it, such as /r/ABC123, and for the waiting rooms.
  { path: '/r', ...TABLE_INVITATION },
  {
    path: '/kestani29',
    title: SHARE_TITLES.kestani29,
    description:
      'The quick partnership game of Bengal: bid on your hand, hide the trump, and let the Jacks win the tricks.',
    picture: 'kestani29',
  },
  {
    path: '/zoze',
    title: SHARE_TITLES.zoze,
    description:
      'The classic Iranian partnership game: one player names the trump, and two teams race to seven tricks.',
    picture: 'zoze',
  },
  {
    path: '/tournaments',
    title: 'Cups — Velmora 304',
    description:
      'Two partners against two, from an open round to the final table. See the dates, the brackets and the prizes.',
    picture: 'cups',
  },
  {
    path: '/events',
    title: 'Festivals — Velmora 304',
    description: 'Special days at the card table, from Pongal to Diwali, played for honour.',
    picture: 'festivals',
  },
  {
    path: '/clubs',
    title: 'Clubs — Velmora 304',
    description: 'Found a club with your friends or join one, and find partners for the next match of 304.',
    picture: 'clubs',
  },
  {
    path: '/rules',
    title: 'The rules of 304 — Velmora 304',
    description: 'How to bid, choose the trump, play the tricks and count the points in 304, on one page.',
    picture: 'rules',
  },
  {
    path: '/learn-304',
    title: 'Learn 304 in a few minutes — Velmora 304',
    description: 'A guided hand and short lessons show how four players, two teams and one hidden trump work together.',
    picture: 'rules',
  },
  {
    path: '/kestani29/rules',
    title: 'The rules of 29 — Kestani 29',
    description: 'How to bid, choose the trump, play the tricks and count the points in 29, on one page.',
    picture: 'kestani-rules',
  },
]
