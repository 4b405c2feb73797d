/** The first letter or digit of a name, for a face without a picture. */
export function nameInitial(name: string): string {
  return /[a-z0-9]/i.exec(name)?.[0].toUpperCase() ?? '?'
}
