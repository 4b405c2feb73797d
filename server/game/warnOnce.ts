/** Tells whoever runs the server of something that will go on happening, and only the first time. */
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
