import { useContext, useEffect, useRef, useState } from 'react'
import { DisplayOnlyContext } from '../stage/displayOnlyTable'

interface LiveRegionProps<State> {
  state: State
  /** Returns the texts to announce after a change from the state `before` to `state`. */
  announcementsFor: (before: State | null, state: State) => readonly string[]
  label: string
  testId: string
}

interface Announcement {
  readonly id: number
  readonly text: string
}

/**
 * Some screen readers stop speaking when the focus moves. The announcements therefore wait until the table has moved it.
 */
const DELAY_MS = 150
/** Announcements are then removed, because screen readers can read the whole list again when a dialog closes. */
const KEPT_MS = 10_000

/**
 * Announces events at the table to screen readers, each event once. The list is rendered even while it is empty,
 * because screen readers can miss the content of a new live region. Tables that are only displayed are silent.
 */
export function LiveRegion<State>({ state, announcementsFor, label, testId }: LiveRegionProps<State>) {
  const [lines, setLines] = useState<readonly Announcement[]>([])
  const before = useRef<State | null>(null)
  const latest = useRef(announcementsFor)
  latest.current = announcementsFor
  const lastId = useRef(0)
  const timers = useRef(new Set<ReturnType<typeof setTimeout>>())
  useEffect(() => {
    const announcements = latest.current(before.current, state)
    before.current = state
    if (announcements.length === 0) return
    const changeAfter = (ms: number, change: (announced: readonly Announcement[]) => readonly Announcement[]) => {
      const timer = setTimeout(() => {
        timers.current.delete(timer)
        setLines(change)
      }, ms)
      timers.current.add(timer)
    }
    const newLines = announcements.map((text) => ({ id: ++lastId.current, text }))
    changeAfter(DELAY_MS, (announced) => [...announced, ...newLines])
    changeAfter(KEPT_MS, (announced) => announced.filter((line) => !newLines.includes(line)))
  }, [state])
  useEffect(() => {
    const running = timers.current
    return () => {
      for (const timer of running) clearTimeout(timer)
    }
  }, [])
  if (useContext(DisplayOnlyContext)) return null
  return (
    <ol className="v-unseen" aria-live="polite" aria-label={label} data-testid={testId}>
      {lines.map(({ id, text }) => (
        <li key={id}>{text}</li>
      ))}
    </ol>
  )
}
