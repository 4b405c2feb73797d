import { isAtOrBelow } from '../product/isAtOrBelow'
import { PRODUCTS } from '../product/product'

export const PORTRAIT_PHONE_QUERY = '(max-width: 900px) and (orientation: portrait)'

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
