import { createContext, type RefObject, useContext, useLayoutEffect } from 'react'

type StageFlag =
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

/** The root element of the table. */
export const TableElementContext = createContext<RefObject<HTMLElement | null> | null>(null)

/**
 * Several components can set the same flag. The attribute contains the number of these components and is removed when
 * none is left.
 */
function changeFlagCount(element: HTMLElement, flag: StageFlag, change: 1 | -1): void {
  const name = `data-shows-${flag}`
  const flagCount = Number(element.getAttribute(name)) + change
  if (flagCount > 0) element.setAttribute(name, String(flagCount))
  else element.removeAttribute(name)
}

/**
 * Sets the attribute `data-shows-…` on the table and on the body while a component is visible, so that other elements
 * can make room for it. Style sheets use `.pt-stage[data-shows-modal]`, or `body[data-shows-modal]` outside the table.
 * `:has()` would be slower, because the browser would search the whole table after each change.
 */
export function useStageFlag(flag: StageFlag, isActive = true): void {
  const stage = useContext(TableElementContext)
  useLayoutEffect(() => {
    if (!isActive) return
    const markedElements = [document.body, ...(stage?.current ? [stage.current] : [])]
    for (const element of markedElements) changeFlagCount(element, flag, 1)
    return () => {
      for (const element of markedElements) changeFlagCount(element, flag, -1)
    }
  }, [stage, flag, isActive])
}
