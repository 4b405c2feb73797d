/*
 * Turns the error text of the photo storage into a failure reason that has a text for players.
 */
import type { AvatarFailureReason } from './avatarTexts'

/** The storage service has no error codes, so errors are recognised by their text. The first match is used. */
const ERROR_PATTERNS: readonly [AvatarFailureReason, readonly string[]][] = [
  ['BUCKET_MISSING', ['bucket not found', 'bucket does not exist']],
  [
    'POLICY_MISSING',
    [
      'row-level security',
      'row level security',
      'violates row-level',
      'permission denied',
      'not authorized',
      'unauthorized',
      'must be owner',
      'policy',
    ],
  ],
  [
    'TOO_LARGE_AT_STORAGE',
    ['payload too large', 'exceeded the maximum', 'maximum allowed size', 'file size limit', '413', 'too large'],
  ],
  ['MIME_REJECTED', ['mime type', 'invalid_mime_type', 'invalid mime', 'unsupported mime', 'not in the allowed list']],
  [
    'NETWORK_FAILED',
    [
      'failed to fetch',
      'load failed',
      'network error',
      'networkerror',
      'network request failed',
      'econnreset',
      'econnrefused',
      'etimedout',
      'timeout',
      'offline',
      'net::err_',
      'dns',
    ],
  ],
]

/**
 * The order of the patterns matters: "Policy check timeout" gives POLICY_MISSING, although
 * "timeout" also belongs to NETWORK_FAILED. Null, empty and unrecognised texts give
 * STORAGE_FAILED.
 */
export function classifyStorageError(text: string | null | undefined): AvatarFailureReason {
  // The phrases are compared with lower-case text, so new ones must be lower case too. "Payload
  // Too Large" matches only because of this step.
  const message = (text ?? '').toLowerCase()
  return (
    ERROR_PATTERNS.find(([, phrases]) => phrases.some((phrase) => message.includes(phrase)))?.[0] ?? 'STORAGE_FAILED'
  )
}
