/**
 * Draws a chest as inline SVG whose colours tell whether its day lies before, on or after the
 * current one. The state picks three colours from a table, and today's chest also gets a ring and
 * a highlight. The drawing is hidden from screen readers, so the element around it has to state
 * the day and its status in words.
 */
type DayState = 'past' | 'today' | 'future'

const CHEST_COLOURS: Readonly<Record<DayState, { lid: string; body: string; edge: string }>> = {
  past: { lid: '#8a6a3c', body: '#5e4522', edge: '#3a2a12' },
  today: { lid: '#f7d779', body: '#c9962f', edge: '#5a3d08' },
  future: { lid: '#2c4a3e', body: '#1c352b', edge: '#0b1a14' },
}

/** The chest of one day: claimed, available or locked. */
export function DailyChestIcon({ state }: { state: DayState }) {
  const { lid, body, edge } = CHEST_COLOURS[state]
  return (
    <svg className="daily-chest" viewBox="0 0 36 36" aria-hidden="true">
      {state === 'today' && <circle cx="18" cy="18" r="17" fill="none" stroke="#f1d27a" strokeOpacity="0.4" />}
      <g stroke={edge} strokeWidth="1.2" strokeLinejoin="round">
        <path d="M7 18h22v9.5a2 2 0 0 1-2 2H9a2 2 0 0 1-2-2Z" fill={body} />
        <path d="M7 17.5c0-6 3.5-9.5 11-9.5s11 3.5 11 9.5Z" fill={lid} />
        <path d="M16 8.2h4V29.5h-4Z" fill={lid} />
        <rect x="15" y="15.5" width="6" height="6" rx="1.4" fill={lid} />
      </g>
      <circle cx="18" cy="18.5" r="1.1" fill={edge} />
      {state === 'today' && <path d="M10 14c.8-2.2 2.3-3.4 4.5-3.9" fill="none" stroke="#fffbe6" strokeWidth="1.4" />}
    </svg>
  )
}
