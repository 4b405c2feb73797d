import { createContext, type RefObject, useContext, useLayoutEffect } from 'react'

type TableMark =
  | 'table'
  | 'modal'
  | 'trump-choice'
  | 'scorecard'
  | 'bids'
  | 'asking'
  | 'targets'
  | 'refusal'
  | 'held'
  | 'flight'
  | 'reveal'
  | 'vote'
  | 'voice'
  | 'result'
  | 'chat'
  | 'coach'
  | 'lobby-pill'

/** The element under a table's pieces. */
export const StageContext = createContext<RefObject<HTMLElement | null> | null>(null)

/** Several pieces may set the same mark. */
function count(element: HTMLElement, mark: TableMark, by: 1 | -1): void {
  const name = `data-shows-${mark}`
  const shown = Number(element.getAttribute(name)) + by
  if (shown > 0) element.setAttribute(name, String(shown))
  else element.removeAttribute(name)
}

/**
 * Tells the table and the page around it that a piece is there, for those that make room for it: style sheets ask for
 * `.pt-stage[data-shows-modal]`, and outside the table for `body[data-shows-modal]`. With `:has()` the browser would
 * look through the whole table at each change on it.
 */
export function useTableMark(mark: TableMark, isThere = true): void {
  const stage = useContext(StageContext)
  useLayoutEffect(() => {
    if (!isThere) return
    const marked = [document.body, ...(stage?.current ? [stage.current] : [])]
    for (const element of marked) count(element, mark, 1)
    return () => {
      for (const element of marked) count(element, mark, -1)
    }
  }, [stage, mark, isThere])
}
