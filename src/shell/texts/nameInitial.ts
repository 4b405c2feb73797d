/**
 * What stands for a player whose face is not shown: the first Latin letter or digit of the name, or the first letter of
 * a name in another script.
 */
export function nameInitial(name: string): string {
  const [initial = '?'] = name.match(/[a-z\d]/i) ?? name.match(/[\p{L}\p{N}]/u) ?? []
  return initial.toUpperCase()
}
