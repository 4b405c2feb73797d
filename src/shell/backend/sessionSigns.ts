import { isRecord } from './isRecord'

/** Newer backends have a code of its own for a token that ran out. */
export const isRefusedToken = (code: unknown): boolean => code === 'PGRST301' || code === 'PGRST303'

const listeners = new Set<() => void>()

/** Calls when the backend gives the session no new token: it is over. */
export function onSessionOver(listener: () => void): () => void {
  listeners.add(listener)
  return () => listeners.delete(listener)
}

/**
 * The shared client's `fetch`: every call of every page passes here. A call that is refused because its access token has
 * expired is repeated once with the token that `renew` gives.
 */
export const sessionFetch =
  (renew: (refused: string) => Promise<string | undefined>): typeof fetch =>
  async (input, init) => {
    const url = String(input)
    const response = await fetch(input, init)
    if (isRenewal(url)) {
      // The client forgets a session that is not renewed, unless it reads that it may ask again.
      if (!isLastWord(response)) return new Response(response.body, { status: 503, headers: response.headers })
      if (!response.ok) for (const listener of [...listeners]) listener()
    }
    if (isForAccounts(url)) return response.ok ? expiringByOwnClock(response) : response

    const headers = new Headers(init?.headers)
    const refused = (await isTokenRefused(response)) && headers.get('authorization')?.replace(/^Bearer /i, '')
    const renewed = refused && (await renew(refused).catch(() => undefined))
    if (!renewed) return response
    headers.set('authorization', `Bearer ${renewed}`)
    return fetch(input, { ...init, headers })
  }

/** While one of these calls runs, the client lets a renewal wait for its end. */
const isForAccounts = (url: string) => url.includes('/auth/v1/')

const isRenewal = (url: string) => url.includes('grant_type=refresh_token')

/** A backend that is busy or out of order decides nothing, nor does a gateway's page in its place. */
const isLastWord = ({ status, headers }: Response) =>
  status !== 429 && status < 500 && (headers.get('content-type') ?? '').includes('json')

async function isTokenRefused(response: Response): Promise<boolean> {
  if (response.status !== 401) return false
  const body: unknown = await response
    .clone()
    .json()
    .catch(() => null)
  return isRecord(body) && isRefusedToken(body.code)
}

/**
 * The client compares the end of a session with the device's clock, which may be minutes off the server's. So the end is
 * counted from now, by that same clock.
 */
async function expiringByOwnClock(response: Response): Promise<Response> {
  const body: unknown = await response
    .clone()
    .json()
    .catch(() => null)
  if (!isRecord(body) || typeof body.expires_in !== 'number') return response
  const expires_at = Math.floor(Date.now() / 1000) + body.expires_in
  return Response.json({ ...body, expires_at }, response)
}
