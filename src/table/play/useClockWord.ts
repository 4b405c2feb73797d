import { useEffect, useMemo, useRef, useState } from 'react'
import type { TableHandlers, TableToastMessage, TableView } from '../../engine/view/tableView'
import { clockWord, isTimeUp, pendingDecision } from './clockWord'

const SHOWN_MS = 4000

/** Says what the clock decided for an idle player. The handlers that it answers know of the player's own decisions. */
export function useClockWord<On extends TableHandlers>(view: TableView, on: On, isMatch: boolean) {
  const [word, setWord] = useState<TableToastMessage | null>(null)
  const hasDecided = useRef(false)
  const before = useRef(view)
  const decision = pendingDecision(view)

  useEffect(() => {
    const last = pendingDecision(before.current)
    const isClocks = isMatch && last !== null && last !== decision && !hasDecided.current && isTimeUp(before.current)
    const message = isClocks ? clockWord(last, view) : null
    if (message) setWord({ id: message, message, variant: 'warn' })
    if (last !== decision) hasDecided.current = false
    before.current = view
  }, [view, decision, isMatch])

  useEffect(() => {
    if (!word) return
    const timer = setTimeout(() => setWord(null), SHOWN_MS)
    return () => clearTimeout(timer)
  }, [word])

  const handlers = useMemo<On>(() => {
    const decide =
      <Args extends unknown[]>(act: (...args: Args) => void) =>
      (...args: Args) => {
        hasDecided.current = true
        act(...args)
      }
    return {
      ...on,
      onConfirmBid: decide(on.onConfirmBid),
      onChooseOpenClosed: decide(on.onChooseOpenClosed),
      onPlayCard: decide(on.onPlayCard),
    }
  }, [on])
  return { word, handlers }
}
