import { useEffect, useRef, useState } from 'react'

interface SpokenNewsProps<State> {
  state: State
  /** Returns the announcements for the change from one state to the next. */
  newsOf: (before: State | null, state: State) => readonly string[]
  label: string
  testId: string
}

interface Line {
  readonly id: number
  readonly text: string
}

const KEPT_LINES = 8

/**
 * Announces events at the table to screen readers, each event once. The list is rendered even while it is empty,
 * because screen readers can miss the content of a new live region.
 */
export function SpokenNews<State>({ state, newsOf, label, testId }: SpokenNewsProps<State>) {
  const [lines, setLines] = useState<readonly Line[]>([])
  const before = useRef<State | null>(null)
  const latest = useRef(newsOf)
  latest.current = newsOf
  useEffect(() => {
    const news = latest.current(before.current, state)
    before.current = state
    if (news.length === 0) return
    setLines((told) => {
      const next = (told.at(-1)?.id ?? 0) + 1
      return [...told, ...news.map((text, i) => ({ id: next + i, text }))].slice(-KEPT_LINES)
    })
  }, [state])
  return (
    <ol className="v-unseen" aria-live="polite" aria-label={label} data-testid={testId}>
      {lines.map(({ id, text }) => (
        <li key={id}>{text}</li>
      ))}
    </ol>
  )
}
