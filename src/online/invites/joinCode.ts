export type JoinCodeCheck = { ok: true; normalised: string } | { ok: false; reason: string }

const ALPHABET = 'ABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789'
export const TABLE_CODE_LENGTH = 6
const JOIN_CODE_PATTERN = /^[A-Z0-9]{6}$/

/** Where the invitations that players pass on carry the code. */
const INVITATION = /(?:[?&]join=|\/r\/|\/private-room\/|code:\s*)([A-Z0-9]{6})(?![A-Z0-9])/i

/** The code as typed, or the one in a whole invitation that was pasted. */
export function normalizeTableCode(text: string | null | undefined): string {
  const written = text ?? ''
  return (INVITATION.exec(written)?.[1] ?? written).trim().toUpperCase()
}

/** Judges the code of a private table as a player types or pastes it. */
export function validateJoinCode(text: string | null | undefined): JoinCodeCheck {
  const code = normalizeTableCode(text)
  const refuse = (reason: string): JoinCodeCheck => ({ ok: false, reason })
  if (code === '') return refuse('Enter the 6-character code your friend shared.')
  if (code.length < TABLE_CODE_LENGTH) return refuse('Codes are exactly 6 characters — please type the full code.')
  if (code.length > TABLE_CODE_LENGTH) return refuse('Codes are exactly 6 characters — please remove extra characters.')
  if (!JOIN_CODE_PATTERN.test(code)) return refuse('Codes use letters A–Z and digits 0–9 only.')
  return { ok: true, normalised: code }
}

/** A proposal: the game server says whether the code is free. */
export function generateTableCode(): string {
  return Array.from({ length: TABLE_CODE_LENGTH }, () => ALPHABET[Math.floor(Math.random() * ALPHABET.length)]).join('')
}
