import { areCupsOver } from '../../economy/catalogues/cupSeason'

export type NewsPost = {
  /** Name of the post in its URL: lower-case words joined by hyphens. */
  readonly slug: string
  /** Date of the post: YYYY-MM-DD. */
  readonly publishedAtIso: string
  readonly category: string
  readonly title: string
  readonly summary: string
  /** Paragraphs separated by blank lines. A paragraph in which every line begins with "- " is a list. */
  readonly body: string
  readonly author?: string
  readonly accent?: 'premium' | 'emerald' | 'violet'
  /** URL of the post's picture. */
  readonly picture?: string
}

export const NEWS_POSTS: readonly NewsPost[] = [
  {
    slug: 'velmora-304-public-preview-launch',
    publishedAtIso: '2026-05-23',
    category: 'launch',
    title: 'Velmora 304 enters public preview',
    summary:
      'The game is playable online now: bid, name your trump and take tricks with friends or three computer players, in current browsers and on Android.',
    body: `The table is set, and there is a seat for you.

304 has been played in South Asian homes for generations: two partners against two, one trump that only its owner knows, and a jack that beats the ace. We want it to feel online as it does at the kitchen table. So this preview makes a pledge: no loot boxes, no real-money prizes, and a practice table that leaves you time to think.

What you can do right now:

- Sign in with one tap, or come as a guest, and play in your browser.
- Ask for the Android app, which is in closed testing.
- Enter the cups: the prizes are coins of the game.${areCupsOver() ? ' (Update: the cups of this season are over.)' : ''}
- Spin the daily reward wheel once per UTC day.
- Invite three friends to a private table, from any device, and talk to each other there.

What we are working on:

- A build for iOS.
- A weekly tournament: a Swiss qualifier, then a play-off of the best eight.
- Three more languages after English.

Thank you for playing early. Every report and every idea makes the table better.`,
    author: 'Orvelle Games',
    accent: 'premium',
    picture: '/lobby-art/casual.webp',
  },
]

/** Returns the newest posts first. */
export function listNewsPosts(limit = 10, posts: readonly NewsPost[] = NEWS_POSTS): NewsPost[] {
  const newest = [...posts].sort((first, second) => {
    if (first.publishedAtIso === second.publishedAtIso) return 0
    return first.publishedAtIso < second.publishedAtIso ? 1 : -1
  })
  return newest.slice(0, Math.max(0, Math.floor(limit)))
}

export const getNewsPost = (slug: string | undefined) => NEWS_POSTS.find((post) => post.slug === slug)

const LONG_DATE = { year: 'numeric', month: 'long', day: 'numeric', timeZone: 'UTC' } as const

/** Formats a date in UTC, so that every time zone shows the same day. */
export function formatNewsDate(day: string): string {
  const date = new Date(`${day}T00:00:00Z`)
  return Number.isNaN(date.getTime()) ? day : date.toLocaleDateString('en-US', LONG_DATE)
}

export const capitalizeCategory = (text: string) => text.charAt(0).toUpperCase() + text.slice(1)
