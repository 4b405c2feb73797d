import { fnv1a32 } from '../guest/fnv1a32'

/** Inner and outer colour of each disc. */
const IDENTICON_PALETTE: readonly (readonly [string, string])[] = [
  ['#0a4a2a', '#062a1c'],
  ['#8a0a18', '#3a0008'],
  ['#1c4f8a', '#02091a'],
  ['#b88324', '#3a2606'],
  ['#7a1830', '#2a060e'],
  ['#1a6a6e', '#072426'],
  ['#5a2470', '#1a0825'],
  ['#a85820', '#3a1c08'],
]

/**
 * Returns the disc's colours, the initials and their tilt in degrees. The same seed always has the same colours and
 * tilt.
 */
export function identiconStyle(seed: string, initial: string) {
  const [inner, outer] = IDENTICON_PALETTE[fnv1a32(seed || 'anon') % IDENTICON_PALETTE.length] ?? ['#0a4a2a', '#062a1c']
  return { inner, outer, tilt: (fnv1a32(`${seed}/rot`) % 17) - 8, letters: lettersOf(initial) }
}

function lettersOf(initial: string): string {
  const text = initial.trim()
  const [firstTwoLetters] = /^[a-z]{2}/i.exec(text) ?? []
  const [firstCharacter = ''] = text
  return (firstTwoLetters ?? firstCharacter).toUpperCase()
}
