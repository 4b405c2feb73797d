import { useEffect, useMemo, useRef, useState } from 'react'
import type { TableHandlers, TableToastMessage, TableView } from '../../engine/view/tableView'
import { isTimeUp, pendingDecision, timeoutText } from './timeoutText'

const SHOWN_MS = 4000

/**
 * Returns true if the view contains the decision that the player has made. On an online table it can be missing,
 * because the request was lost or too late.
 */
type IsDecisionVisible = (view: TableView) => boolean

/**
 * Shows a message when the turn timer has decided for the player. The table must use the returned handlers, which
 * record the decisions that the player has made.
 */
export function useTimeoutNotice<On extends TableHandlers>(view: TableView, on: On, isMatch: boolean) {
  const [notice, setNotice] = useState<TableToastMessage | null>(null)
  const decided = useRef<IsDecisionVisible | null>(null)
  const before = useRef(view)
  const decision = pendingDecision(view)

  useEffect(() => {
    const lastDecision = pendingDecision(before.current)
    // The phase is compared as well, because the player may have to bid in two successive phases.
    const isOver = lastDecision !== decision || before.current.phase !== view.phase
    const isDecidedByTimer =
      isMatch && lastDecision !== null && isOver && !decided.current?.(view) && isTimeUp(before.current)
    const message = isDecidedByTimer ? timeoutText(lastDecision, view, before.current) : null
    if (message) setNotice({ id: message, message, variant: 'warn' })
    if (isOver) decided.current = null
    before.current = view
  }, [view, decision, isMatch])

  useEffect(() => {
    if (!notice) return
    const timer = setTimeout(() => setNotice(null), SHOWN_MS)
    return () => clearTimeout(timer)
  }, [notice])

  const handlers = useMemo<On>(() => {
    const recordDecision =
      <Args extends unknown[]>(
        handler: (...args: Args) => void,
        isDecisionVisible: (view: TableView, ...args: Args) => boolean,
      ) =>
      (...args: Args) => {
        decided.current = (view) => isDecisionVisible(view, ...args)
        handler(...args)
      }
    return {
      ...on,
      onConfirmBid: recordDecision(on.onConfirmBid, () => true),
      onPassBid: recordDecision(on.onPassBid, () => true),
      onChooseOpenClosed: recordDecision(
        on.onChooseOpenClosed,
        ({ trump }, choice) => choice !== 'OPEN' || !!trump?.revealed,
      ),
      onPlayCard: recordDecision(on.onPlayCard, ({ hand }, { id }) => !hand.some((card) => card.id === id)),
    }
  }, [on])
  return { notice, handlers }
}
