export type HeroSlide = {
  readonly src: string
  /** Smaller copies of the picture, for phones. */
  readonly phoneSrcSet: string
  readonly title: string
  readonly sub: string
}

/** Widths in pixels of the smaller pictures for phones, which `scripts/captures/landingScreens.ts` creates. */
export const PHONE_WIDTHS = [640, 960] as const

/**
 * Part of the pictures' URLs. Change this version when the pictures change, so that browsers do not show cached ones.
 */
const LANDING_SCREENSHOT_VERSION = '20260525d'
export const HERO_SLIDE_INTERVAL_MS = 4000

const createSlide = (file: string, title: string, sub: string): HeroSlide => ({
  src: `/landing-screens/${file}.jpg?v=${LANDING_SCREENSHOT_VERSION}`,
  phoneSrcSet: PHONE_WIDTHS.map(
    (width) => `/landing-screens/${file}-${width}.webp?v=${LANDING_SCREENSHOT_VERSION} ${width}w`,
  ).join(', '),
  title,
  sub,
})

export const HERO_SLIDES: readonly HeroSlide[] = [
  createSlide(
    '01-lobby',
    'Welcome to the Card Room',
    'A table in under ten seconds, friends from anywhere, or a quiet hand of practice.',
  ),
  createSlide(
    '02-quick-play-table',
    'The Royal Felt',
    'A leather rim, brass corners, and court cards drawn for this table.',
  ),
  createSlide(
    '03-bidding',
    'The Ask',
    'Climb the ladder from sixty to one hundred and fifty, and outthink three others before the first card.',
  ),
  createSlide('04-card-play', 'Strategy of Eight', 'Eight tricks, four players, three hundred and four points.'),
  createSlide(
    '05-scorecard',
    'Closed Trump',
    'The bidder’s secret suit stays under a gold lock until it is called for. The scorecard tells what it was worth.',
  ),
  createSlide(
    '06-private-table',
    'Private Tables',
    'Share a code of six characters and seat three friends. Computer players fill empty seats, and everybody can talk.',
  ),
  createSlide(
    '07-profile-store',
    'Cosmetics Only',
    'Frames, table skins and card backs to make the game yours. No advantage can be bought.',
  ),
]
