import { generateRoomCode, ROOM_CODE_LENGTH, ROOM_CODE_PATTERN } from '../../engine/wire/roomCode'

export type JoinCodeCheck = { ok: true; normalised: string } | { ok: false; reason: string }

/** The places where an invite text or link contains the room code. */
const CODE_IN_INVITE_PATTERN = /(?:[?&]join=|\/r\/|\/private-room\/|code:\s*)([A-Z0-9]{6})(?![A-Z0-9])/i

/** Returns the room code from typed text or from a complete pasted invite. */
export function normalizeTableCode(text: string | null | undefined): string {
  const typedText = text ?? ''
  return (CODE_IN_INVITE_PATTERN.exec(typedText)?.[1] ?? typedText).trim().toUpperCase()
}

/** Validates the room code that a player typed or pasted. */
export function validateJoinCode(text: string | null | undefined): JoinCodeCheck {
  const code = normalizeTableCode(text)
  const invalidCode = (reason: string): JoinCodeCheck => ({ ok: false, reason })
  if (code === '') return invalidCode('Enter the 6-character code your friend shared.')
  if (code.length < ROOM_CODE_LENGTH) return invalidCode('Codes are exactly 6 characters — please type the full code.')
  if (code.length > ROOM_CODE_LENGTH)
    return invalidCode('Codes are exactly 6 characters — please remove extra characters.')
  if (!ROOM_CODE_PATTERN.test(code)) return invalidCode('Codes use letters A–Z and digits 0–9 only.')
  return { ok: true, normalised: code }
}

/** Returns a random code. The game server rejects it if another table has the same code. */
export const generateTableCode = (): string => generateRoomCode(Math.random)
