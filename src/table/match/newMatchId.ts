/** The id of a match that only this device knows. */
export function newMatchId(): string {
  if (typeof crypto !== 'undefined' && 'randomUUID' in crypto) return crypto.randomUUID()
  return `qp-${Date.now()}-${Math.random().toString(36).slice(2, 10).padEnd(8, '0')}`
}
