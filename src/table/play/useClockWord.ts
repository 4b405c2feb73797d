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
    // One window of the bidding may follow the other at once.
    const isOver = last !== decision || before.current.phase !== view.phase
    const isClocks = isMatch && last !== null && isOver && !hasDecided.current && isTimeUp(before.current)
    const message = isClocks ? clockWord(last, view, before.current) : null
    if (message) setWord({ id: message, message, variant: 'warn' })
    if (isOver) hasDecided.current = false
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
      onPassBid: decide(on.onPassBid),
      onChooseOpenClosed: decide(on.onChooseOpenClosed),
      onPlayCard: decide(on.onPlayCard),
    }
  }, [on])
  return { word, handlers }
}
