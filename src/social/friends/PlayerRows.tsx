import { type ReactNode, useLayoutEffect, useRef } from 'react'

interface PlayerRowsProps {
  label: string
  testId: string
  children: ReactNode
}

/**
 * A list whose rows disappear after an action. The focus then moves to the next row, or to the tab panel after the last
 * one.
 */
export function PlayerRows({ label, testId, children }: PlayerRowsProps) {
  const list = useRef<HTMLUListElement>(null)
  const held = useRef<{ button: Element; place: number } | null>(null)

  useLayoutEffect(() => {
    const rows = list.current?.children
    if (!rows || !held.current || held.current.button.isConnected) return
    const { place } = held.current
    held.current = null
    // Do not take the focus away from another element that the player has selected since.
    if (document.activeElement && document.activeElement !== document.body) return
    // Focuses the row instead of its button, so that pressing the key twice does not answer the next request as well.
    const next = rows[Math.min(place, rows.length - 1)] ?? list.current?.closest('[role="tabpanel"]')
    if (!(next instanceof HTMLElement)) return
    next.tabIndex = -1
    next.focus()
  })

  return (
    <ul
      ref={list}
      className="player-rows"
      aria-label={label}
      data-testid={testId}
      onFocus={({ target, currentTarget }) => {
        const place = [...currentTarget.children].findIndex((row) => row.contains(target))
        held.current = place < 0 ? null : { button: target, place }
      }}
      onBlur={({ target }) => {
        if (target.isConnected && document.hasFocus()) held.current = null
      }}
    >
      {children}
    </ul>
  )
}
