import { useEffect, useMemo, useRef, useState } from 'react'
import type { TableHandlers, TableToastMessage, TableView } from '../../engine/view/tableView'
import { clockWord, isTimeUp, pendingDecision } from './clockWord'

const SHOWN_MS = 4000

/**
 * Returns whether the table shows the result of the player's decision. On an online table a decision can be lost or
 * arrive too late.
 */
type IsGranted = (view: TableView) => boolean

/**
 * Shows a message when the turn timer has decided for the player. The table must use the returned handlers, which
 * record the decisions that the player has made.
 */
export function useClockWord<On extends TableHandlers>(view: TableView, on: On, isMatch: boolean) {
  const [word, setWord] = useState<TableToastMessage | null>(null)
  const decided = useRef<IsGranted | null>(null)
  const before = useRef(view)
  const decision = pendingDecision(view)

  useEffect(() => {
    const last = pendingDecision(before.current)
    // The phase is compared as well, because the player can have to bid in two successive phases.
    const isOver = last !== decision || before.current.phase !== view.phase
    const isClocks = isMatch && last !== null && isOver && !decided.current?.(view) && isTimeUp(before.current)
    const message = isClocks ? clockWord(last, view, before.current) : null
    if (message) setWord({ id: message, message, variant: 'warn' })
    if (isOver) decided.current = null
    before.current = view
  }, [view, decision, isMatch])

  useEffect(() => {
    if (!word) return
    const timer = setTimeout(() => setWord(null), SHOWN_MS)
    return () => clearTimeout(timer)
  }, [word])

  const handlers = useMemo<On>(() => {
    const decide =
      <Args extends unknown[]>(act: (...args: Args) => void, isGranted: (view: TableView, ...args: Args) => boolean) =>
      (...args: Args) => {
        decided.current = (view) => isGranted(view, ...args)
        act(...args)
      }
    return {
      ...on,
      onConfirmBid: decide(on.onConfirmBid, () => true),
      onPassBid: decide(on.onPassBid, () => true),
      onChooseOpenClosed: decide(on.onChooseOpenClosed, ({ trump }, choice) => choice !== 'OPEN' || !!trump?.revealed),
      onPlayCard: decide(on.onPlayCard, ({ hand }, { id }) => !hand.some((card) => card.id === id)),
    }
  }, [on])
  return { word, handlers }
}
