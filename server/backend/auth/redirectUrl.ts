import type { HttpResponse, Request } from '../http/httpTypes'

/** Matches the pages of the game, but neither static files nor the URLs of the backend. */
const PAGE_PATH = /^\/(?!backend\/)[\w/-]*$/

/** Returns the URL to open after a sign-in or from an e-mail link. Only pages of the game are allowed. */
export function parseRedirectUrl({ query, origin }: Request): URL {
  const fallback = new URL('/lobby', origin)
  const requestedUrl = query.get('redirect_to')
  if (!requestedUrl || !URL.canParse(requestedUrl)) return fallback
  const target = new URL(requestedUrl)
  const isWeb = target.protocol === 'http:' || target.protocol === 'https:'
  // Links in e-mails to players of the phone app open the public websites, so these hosts are allowed, too.
  const publicHosts = [process.env.VITE_MAIN_HOST, process.env.VITE_KESTANI_HOST].map((host) =>
    host?.trim().toLowerCase(),
  )
  const isOurs = [fallback.host, ...publicHosts].includes(target.host) && PAGE_PATH.test(target.pathname)
  return isWeb && !target.username && isOurs ? target : fallback
}

/** The URL parameters that tell a page why the sign-in failed. */
export const oauthErrorParams = (code: string, description: string) => ({
  error: code === 'access_denied' ? code : 'server_error',
  error_code: code,
  error_description: description,
})

export function redirectBack(url: URL, response: Record<string, string>): HttpResponse {
  const target = new URL(url)
  for (const [name, value] of Object.entries(response)) target.searchParams.set(name, value)
  return { status: 303, headers: { location: target.href } }
}
