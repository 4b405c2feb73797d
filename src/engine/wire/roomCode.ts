export const ROOM_CODE_LENGTH = 6

/** The format of all room codes. Codes of earlier versions can contain every letter and digit. */
export const ROOM_CODE_PATTERN = /^[A-Z0-9]{6}$/

/**
 * The characters of new room codes. Characters that are easily confused when a code is read out, such as 0 and O, are
 * missing. The database function `guard_room_code` contains a copy.
 */
export const ROOM_CODE_ALPHABET = 'ABCDEFGHJKMNPQRSTUVWXYZ23456789'

export function generateRoomCode(random: () => number): string {
  const randomCharacter = () => ROOM_CODE_ALPHABET[Math.floor(random() * ROOM_CODE_ALPHABET.length)]
  return Array.from({ length: ROOM_CODE_LENGTH }, randomCharacter).join('')
}
