/*
 * Renders one button for each reaction and reports the glyph of the clicked one through
 * `onSelect`. It does not close itself: the parent decides when the tray goes away, and the
 * cleanup of the effect then handles the focus. The arrow keys move the focus between the buttons.
 */
import { type KeyboardEvent, useLayoutEffect, useRef } from 'react'
import type { ReactionChoice } from '../../engine/view/tableView'
import { moveFocus } from '../hand/requestFocus'

interface ReactionTrayProps {
  reactions: readonly ReactionChoice[]
  onSelect: (glyph: string) => void
}

const ARROWS: Readonly<Record<string, number>> = { ArrowLeft: -1, ArrowUp: -1, ArrowRight: 1, ArrowDown: 1 }

/**
 * The reactions that a player can send. The tray takes the focus while it is open, and then returns it to the button
 * that has opened it.
 */
export function ReactionTray({ reactions, onSelect }: ReactionTrayProps) {
  const tray = useRef<HTMLDivElement>(null)
  // The opener must be read before the focus moves to the first button. This is a layout effect
  // because its cleanup runs while the tray is still in the document; later, the focus inside it
  // would already be lost.
  useLayoutEffect(() => {
    const element = tray.current
    const opener = document.activeElement
    const first = element?.querySelector('button')
    if (first) moveFocus(first)
    return () => {
      // If the player has moved the focus out of the tray, it stays where it is.
      if (opener instanceof HTMLElement && element?.contains(document.activeElement)) moveFocus(opener)
    }
  }, [])
  const moveByArrow = ({ key }: KeyboardEvent) => {
    const buttons = [...(tray.current?.querySelectorAll('button') ?? [])]
    const focusedIndex = buttons.findIndex((button) => button.matches(':focus'))
    // The index wraps at both ends. With 5 buttons, right from the last gives 5 % 5 = 0, the
    // first, and left from the first gives -1, which `at` reads as the last.
    if (key in ARROWS) buttons.at((focusedIndex + ARROWS[key]) % buttons.length)?.focus()
  }
  return (
    <div
      ref={tray}
      className="corner-reaction-tray pt-plate"
      data-testid="corner-reaction-tray"
      role="menu"
      aria-label="Reactions"
      onKeyDown={moveByArrow}
    >
      {reactions.map(({ glyph, label }) => (
        <button
          key={glyph}
          type="button"
          className="corner-reaction-tray-btn"
          data-testid={`corner-reaction-${glyph}`}
          role="menuitem"
          aria-label={label}
          title={label}
          onClick={(event) => {
            event.stopPropagation()
            onSelect(glyph)
          }}
        >
          {glyph}
        </button>
      ))}
    </div>
  )
}
