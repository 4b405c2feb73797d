/** Logs a warning for the operator. Later warnings about the same topic are ignored. */
export type WarnOnce = (
  topic: 'proxy' | 'upgrade' | 'site' | 'address' | 'connections' | 'network' | 'tables' | 'turn',
  message: string,
) => void

export function createWarnOnce(): WarnOnce {
  const loggedWarnings = new Set<string>()
  return (topic, message) => {
    if (loggedWarnings.has(topic)) return
    loggedWarnings.add(topic)
    console.warn(`game server: ${message}`)
  }
}
