type RelativeTimeOptions = {
  /** The smallest unit that is shown. Shorter times are shown as `justNow`. */
  from?: 'minutes' | 'hours'
  /** Number of days after which a time is shown as a date. */
  datedAfterDays?: number
  /** Language of the date. An empty list uses the browser's language. */
  locale?: string | readonly string[]
  justNow?: string
  /** Text for a missing or invalid time. */
  unknown?: string
}

/** Returns for example "5m ago", or a date such as "Apr 3" after a week. */
export function formatRelativeTime(
  time: string | null | undefined,
  now: number = Date.now(),
  options: RelativeTimeOptions = {},
): string {
  const { from = 'minutes', datedAfterDays = 7, locale = 'en-US', justNow = 'just now', unknown = '—' } = options
  const then = new Date(time ?? Number.NaN)
  if (Number.isNaN(then.getTime())) return unknown
  const minutes = Math.floor((now - then.getTime()) / 60_000)
  const hours = Math.floor(minutes / 60)
  if (minutes < 1 || (from === 'hours' && hours < 1)) return justNow
  if (hours < 1) return `${minutes}m ago`
  if (hours < 24) return `${hours}h ago`
  const days = Math.floor(hours / 24)
  if (days < datedAfterDays) return `${days}d ago`
  return then.toLocaleDateString([locale].flat(), { month: 'short', day: 'numeric' })
}
