/** How long ago something happened: "5m ago"; from a week on its date. */
export function formatRelativeTime(iso: string, now: number = Date.now()): string {
  const then = new Date(iso)
  if (Number.isNaN(then.getTime())) return '—'
  const minutes = Math.floor((now - then.getTime()) / 60_000)
  if (minutes < 1) return 'just now'
  if (minutes < 60) return `${minutes}m ago`
  const hours = Math.floor(minutes / 60)
  if (hours < 24) return `${hours}h ago`
  const days = Math.floor(hours / 24)
  return days < 7 ? `${days}d ago` : then.toLocaleDateString('en-US', { month: 'short', day: 'numeric' })
}
