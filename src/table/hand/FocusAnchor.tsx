import { type KeyboardEvent, useContext, useLayoutEffect, useRef } from 'react'
import { DisplayOnlyContext } from '../stage/displayOnlyTable'
import { isFocusLost, moveFocus } from './requestFocus'

interface FocusAnchorProps {
  /** True while the player gets new cards, or will get some soon. */
  areCardsComing: boolean
  hasCards: boolean
}

/**
 * Keeps the focus between two deals, for example when the scorecard has closed by itself. It stands in front of the
 * hand, so that Tab leads to the cards and not to the buttons at the top of the table.
 */
export function FocusAnchor({ areCardsComing, hasCards }: FocusAnchorProps) {
  const anchor = useRef<HTMLDivElement>(null)
  // Runs after every change of the table, because each of them can remove the focused element.
  useLayoutEffect(() => {
    if (areCardsComing && anchor.current && isFocusLost()) moveFocus(anchor.current)
  })
  const waitForCards = (event: KeyboardEvent) => {
    if (event.key === 'Tab' && !event.shiftKey && areCardsComing && !hasCards) event.preventDefault()
  }
  if (useContext(DisplayOnlyContext)) return null
  return (
    <div
      ref={anchor}
      className="v-unseen"
      role="group"
      aria-label="Your hand"
      tabIndex={-1}
      data-focus-anchor=""
      onKeyDown={waitForCards}
    />
  )
}
