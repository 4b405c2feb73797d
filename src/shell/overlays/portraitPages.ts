import { isAtOrBelow } from '../product/isAtOrBelow'
import { PRODUCTS } from '../product/product'

export const PORTRAIT_PHONE_QUERY = '(max-width: 900px) and (orientation: portrait)'

/** Length of the shorter side of the smallest tablets. */
const TABLET_WIDTH = 600

/**
 * Returns a media query for devices that the player can turn to get a wide window: phones, and tablets that are held
 * upright and show no other app beside the game. On all others, only a wider window helps.
 */
export function turnableDeviceQuery(): string {
  // iPads report the size of an upright screen, however they are held.
  const width = Math.min(window.screen.width, window.screen.height)
  if (width < TABLET_WIDTH) return 'all'
  return `(pointer: coarse) and (min-width: ${Math.round(0.7 * width)}px) and (min-height: ${width}px)`
}

/**
 * Pages that can be used in portrait orientation: rules, legal and help texts, and the page that returns the player to
 * the phone app after signing in.
 */
const ORIENTATION_EXEMPT_PATHS = [
  ...Object.values(PRODUCTS).flatMap(({ routes }) => [
    routes.privacy,
    routes.terms,
    routes.noGambling,
    routes.rules,
    routes.about,
    routes.support,
  ]),
  '/auth/native-callback',
]
const HOME_PATHS = ['', ...Object.values(PRODUCTS).map(({ routes }) => routes.home)]

/** Whether a page can be used in portrait orientation. */
export const isPortraitPage = (path: string) => HOME_PATHS.includes(path) || isAtOrBelow(path, ORIENTATION_EXEMPT_PATHS)

/** Returns the code of the private table to which the URL invites the player. */
export function invitedTable(pathname: string, search: string): string | undefined {
  const [, codeInPath] = /^\/(?:r|private-room)\/(\w+)/.exec(pathname) ?? []
  return codeInPath ?? new URLSearchParams(search).get('join') ?? undefined
}
