/** Returns the id of a local match. */
export function newMatchId(): string {
  if (typeof crypto !== 'undefined' && 'randomUUID' in crypto) return crypto.randomUUID()
  return `qp-${Date.now()}-${Math.random().toString(36).slice(2, 10).padEnd(8, '0')}`
}
