import { ERROR_TEXTS, type ErrorCode } from '../../engine/wire/errorCodes'
import type { RoomReply } from '../../engine/wire/serverFrames'

/** Texts of older servers that differ from the current text of the same error. */
const ALTERNATIVE_TEXTS: readonly (readonly [words: string, reason: ErrorCode])[] = [
  ['rate_limited', 'rateLimited'],
  ['rate-limited', 'rateLimited'],
  ['closed', 'roomClosed'],
]

const TEXTS_OF_OLDER_SERVERS: readonly (readonly [words: string, reason: ErrorCode])[] = [
  ...Object.entries(ERROR_TEXTS).map(([reason, text]) => [text.toLowerCase(), reason as ErrorCode] as const),
  ...ALTERNATIVE_TEXTS,
]

function errorCodeIn(error: string): ErrorCode | undefined {
  const errorText = error.toLowerCase()
  const matchingEntry =
    TEXTS_OF_OLDER_SERVERS.find(([words]) => words === errorText) ??
    TEXTS_OF_OLDER_SERVERS.find(([words]) => errorText.includes(words))
  return matchingEntry?.[1]
}

/** Adds the error code to an error of an older server, which sends only a text. No other module reads that text. */
export function withErrorCode(reply: RoomReply): RoomReply {
  if (reply.type === 'OK' || reply.reason || !reply.error) return reply
  return { ...reply, reason: errorCodeIn(reply.error) }
}
