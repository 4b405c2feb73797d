import { REFUSALS, type RefusalReason } from '../../engine/wire/refusals'
import type { RoomReply } from '../../engine/wire/serverFrames'

/** Alternative texts of older servers for the same error code. */
const OTHER_WORDS: readonly (readonly [words: string, reason: RefusalReason])[] = [
  ['rate_limited', 'rateLimited'],
  ['rate-limited', 'rateLimited'],
  ['closed', 'roomClosed'],
]

const WORDS: readonly (readonly [words: string, reason: RefusalReason])[] = [
  ...Object.entries(REFUSALS).map(([reason, text]) => [text.toLowerCase(), reason as RefusalReason] as const),
  ...OTHER_WORDS,
]

function reasonIn(error: string): RefusalReason | undefined {
  const said = error.toLowerCase()
  const found = WORDS.find(([words]) => words === said) ?? WORDS.find(([words]) => said.includes(words))
  return found?.[1]
}

/** Adds the error code to an error of an older server, which sends only a text. No other module reads that text. */
export function withReason(reply: RoomReply): RoomReply {
  if (reply.type === 'OK' || reply.reason || !reply.error) return reply
  return { ...reply, reason: reasonIn(reply.error) }
}
