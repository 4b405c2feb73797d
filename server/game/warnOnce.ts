/** Logs a warning for the operator once, although its cause will occur again. */
export type WarnOnce = (
  about: 'proxy' | 'upgrade' | 'site' | 'address' | 'connections' | 'tables',
  words: string,
) => void

export function createWarnOnce(): WarnOnce {
  const known = new Set<string>()
  return (about, words) => {
    if (known.has(about)) return
    known.add(about)
    console.warn(`game server: ${words}`)
  }
}
