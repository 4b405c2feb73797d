/** What the backend's answers tell of the session, whoever has asked. */
export type SessionSign =
  /** A call was refused because of its access token: it ran out, or its session was ended on another device. */
  | { kind: 'token-refused'; token: string }
  /** The session is over: the backend gives it no new token. */
  | { kind: 'session-over' }

/** Newer backends have a code of its own for a token that ran out. */
export const isRefusedToken = (code: unknown): boolean => code === 'PGRST301' || code === 'PGRST303'

const listeners = new Set<(sign: SessionSign) => void>()

export function onSessionSign(listener: (sign: SessionSign) => void): () => void {
  listeners.add(listener)
  return () => listeners.delete(listener)
}

/** The shared client's `fetch`: every call of every page passes here, so a dead session shows in one place. */
export const fetchWatchingSession: typeof fetch = async (input, init) => {
  const answer = await fetch(input, init)
  // The client forgets a session that is not renewed, unless it reads that it may ask again.
  if (isRenewal(String(input)) && !isLastWord(answer))
    return new Response(answer.body, { status: 503, headers: answer.headers })
  if (answer.status >= 400 && answer.status < 500) {
    const sign = await signOf(answer, String(input), new Headers(init?.headers))
    if (sign) for (const listener of [...listeners]) listener(sign)
  }
  return answer
}

const isRenewal = (address: string) => address.includes('grant_type=refresh_token')

/** A backend that is busy or out of order decides nothing, nor does a gateway's page in its place. */
const isLastWord = ({ status, headers }: Response) =>
  status !== 429 && status < 500 && (headers.get('content-type') ?? '').includes('json')

async function signOf(answer: Response, address: string, headers: Headers): Promise<SessionSign | undefined> {
  if (isRenewal(address)) return { kind: 'session-over' }
  if (answer.status !== 401) return undefined
  const body: unknown = await answer
    .clone()
    .json()
    .catch(() => null)
  if (typeof body !== 'object' || body === null || !('code' in body) || !isRefusedToken(body.code)) return undefined
  return { kind: 'token-refused', token: (headers.get('authorization') ?? '').replace(/^Bearer /i, '') }
}
