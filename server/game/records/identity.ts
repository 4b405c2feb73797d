import { type BackendCalls, PATIENCE_MS, untilAnswered, within } from './backendCalls'

/**
 * What tokens are written in. Anything else fails on its way, as if the backend were away: the table would wait for the
 * player's account, and nobody at it would be paid.
 */
const TOKEN = /^[!-~]+$/

/** Who shows an access token. `later` waits for a backend that is away; it answers null for a token that is not accepted. */
export type Identity =
  | { kind: 'player'; userId: string }
  | { kind: 'guest' | 'refused' }
  | { kind: 'unanswered'; later: () => Promise<string | null> }

export async function identify(calls: BackendCalls, accessToken: string | undefined): Promise<Identity> {
  const { backend } = calls
  if (accessToken === undefined || !backend) return { kind: 'guest' }
  if (!TOKEN.test(accessToken)) return { kind: 'refused' }
  const ask = async () => ({ userId: await backend.userIdOf(accessToken) })
  const answer = await within(PATIENCE_MS, ask()).catch(() => null)
  if (!answer) return { kind: 'unanswered', later: () => accountLater(calls, ask) }
  return answer.userId === undefined ? { kind: 'refused' } : { kind: 'player', userId: answer.userId }
}

async function accountLater(
  calls: BackendCalls,
  ask: () => Promise<{ userId: string | undefined }>,
): Promise<string | null> {
  const answer = await untilAnswered(calls, 'identifying players', ask).catch(() => null)
  // The next process asks again. Until then nobody may be told that this is a guest.
  if (!answer && calls.isClosing) return new Promise(() => {})
  return answer?.userId ?? null
}
