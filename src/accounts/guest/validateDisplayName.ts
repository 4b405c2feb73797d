/*
 * Checks a name that a player has entered and returns either the name to store or a reason to
 * show. The checks run on the trimmed text, and the first one that fails decides the reason.
 */
import { DISPLAY_NAME_MAX_LENGTH } from '../../engine/wire/displayName'

export { DISPLAY_NAME_MAX_LENGTH }

const DISPLAY_NAME_MIN_LENGTH = 1

export type DisplayNameCheck = { valid: true; sanitized: string } | { valid: false; reason: string }

// biome-ignore lint/suspicious/noControlCharactersInRegex: detects control characters
const CONTROL_CHARACTER = /[\u0000-\u001f\u007f]/

export function validateDisplayName(name: string): DisplayNameCheck {
  const sanitized = name.trim()
  const invalid = (reason: string): DisplayNameCheck => ({ valid: false, reason: `Display name ${reason}` })
  if (sanitized.length < DISPLAY_NAME_MIN_LENGTH) return invalid('must not be empty')
  if (sanitized.length > DISPLAY_NAME_MAX_LENGTH)
    return invalid(`must be at most ${DISPLAY_NAME_MAX_LENGTH} characters`)
  if (/<[^>]+>|&[a-z]+;/i.test(sanitized)) return invalid('contains disallowed HTML characters')
  if (CONTROL_CHARACTER.test(sanitized)) return invalid('contains disallowed control characters')
  // Composed and decomposed accents become the same characters. The length was checked before this
  // step.
  return { valid: true, sanitized: sanitized.normalize('NFC') }
}
