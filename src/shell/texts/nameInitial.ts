/**
 * Returns the letter for a player without a photo: the first Latin letter or digit of the name, otherwise the first
 * letter in another script.
 */
export function nameInitial(name: string): string {
  const [initial = '?'] = name.match(/[a-z\d]/i) ?? name.match(/[\p{L}\p{N}]/u) ?? []
  return initial.toUpperCase()
}
