type RelativeTimeOptions = {
  /** The smallest step that is told; what is younger happened just now. */
  from?: 'minutes' | 'hours'
  /** After so many days the date is told instead. */
  datedAfterDays?: number
  /** The language of that date; an empty list: the browser's own. */
  locale?: string | readonly string[]
  justNow?: string
  /** Said of a time that is missing or can't be read. */
  unknown?: string
}

/** How long ago something happened: "5m ago"; from a week on its date. */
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
