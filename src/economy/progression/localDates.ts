/** Returns the device's local date, such as "2025-03-31". */
export function localDateIso(time: Date = new Date()): string {
  const part = (value: number, length: number) => String(value).padStart(length, '0')
  return `${part(time.getFullYear(), 4)}-${part(time.getMonth() + 1, 2)}-${part(time.getDate(), 2)}`
}

/** Returns the next date. Returns an invalid date unchanged. */
export function nextDateIso(dateIso: string): string {
  const match = /^(\d{4})-(\d{2})-(\d{2})$/.exec(dateIso)
  if (!match) return dateIso
  const [year, month, day] = match.slice(1).map(Number)
  const next = new Date(0)
  // The calculation uses UTC, because local days can have 23 or 25 hours.
  next.setUTCFullYear(year, month - 1, day + 1)
  return next.toISOString().slice(0, 10)
}
