import { REFUSALS, type RefusalReason } from '../../engine/wire/refusals'
import type { RoomReply } from '../../engine/wire/serverFrames'

/** Other words that are known for a reason. */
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

/** An older server gives its reason in words only. Nobody behind the socket looks at those. */
export function withReason(reply: RoomReply): RoomReply {
  if (reply.type === 'OK' || reply.reason || !reply.error) return reply
  return { ...reply, reason: reasonIn(reply.error) }
}
