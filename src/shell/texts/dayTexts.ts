/** "Apr 3", as the player's device writes it. */
export const shortDay = (day: Date): string => day.toLocaleDateString(undefined, { month: 'short', day: 'numeric' })

/** The same with its year. */
export const fullDay = (day: Date): string =>
  day.toLocaleDateString(undefined, { year: 'numeric', month: 'short', day: 'numeric' })
