/** Returns for example "Apr 3", in the device's language. */
export const shortDay = (day: Date): string => day.toLocaleDateString(undefined, { month: 'short', day: 'numeric' })

/** Returns for example "Apr 3, 2026", in the device's language. */
export const fullDay = (day: Date): string =>
  day.toLocaleDateString(undefined, { year: 'numeric', month: 'short', day: 'numeric' })
