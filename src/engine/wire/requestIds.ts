/** Returns an id for a request. The response contains the same id, which shows to which request it belongs. */
export function newRequestId(prefix: string, timeRadix: 10 | 36 = 10): string {
  const tail = Math.random().toString(36).slice(2, 8).padEnd(6, '0')
  return `${prefix}-${Date.now().toString(timeRadix)}-${tail}`
}

export function heartbeatRequestId(prefix: 'ping' | 'hb'): string {
  return `${prefix}-${Date.now()}`
}

/** Returns a new id for a game command. The game server executes each id only once. */
export function newCommandId(): string {
  // `randomUUID` exists only on secure origins, but games on a home network may run over plain http.
  if (typeof crypto.randomUUID === 'function') return crypto.randomUUID()
  const bytes = crypto.getRandomValues(new Uint8Array(16))
  bytes[6] = (bytes[6] & 0x0f) | 0x40
  bytes[8] = (bytes[8] & 0x3f) | 0x80
  const hex = Array.from(bytes, (byte) => byte.toString(16).padStart(2, '0')).join('')
  return [hex.slice(0, 8), hex.slice(8, 12), hex.slice(12, 16), hex.slice(16, 20), hex.slice(20)].join('-')
}
