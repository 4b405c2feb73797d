export type SeasonCountdown = {
  secondsRemaining: number
  days: number
  hours: number
  minutes: number
  display: string
}

const twoDigits = (value: number) => String(value).padStart(2, '0')

/** Returns the time until the end of the season in whole minutes, or zero after it. */
export function seasonCountdown(end: string | number | Date, now: number = Date.now()): SeasonCountdown {
  const secondsRemaining = Math.max(0, Math.floor((new Date(end).getTime() - now) / 1000))
  const days = Math.floor(secondsRemaining / 86_400)
  const hours = Math.floor((secondsRemaining % 86_400) / 3600)
  const minutes = Math.floor((secondsRemaining % 3600) / 60)
  const display = `${days}d · ${twoDigits(hours)}h · ${twoDigits(minutes)}m`
  return { secondsRemaining, days, hours, minutes, display }
}
