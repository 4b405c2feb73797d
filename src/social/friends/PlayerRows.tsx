import { type ReactNode, useLayoutEffect, useRef } from 'react'

interface PlayerRowsProps {
  label: string
  testId: string
  children: ReactNode
}

/**
 * A list of players whose rows disappear after an action. The focus then moves to the next row, or to the tab panel if
 * the list is empty.
 */
export function PlayerRows({ label, testId, children }: PlayerRowsProps) {
  const list = useRef<HTMLUListElement>(null)
  const held = useRef<{ button: Element; place: number } | null>(null)

  useLayoutEffect(() => {
    const rows = list.current?.children
    if (!rows || !held.current || held.current.button.isConnected) return
    const { place } = held.current
    held.current = null
    // If the player has focused another element meanwhile, the focus stays there.
    if (document.activeElement && document.activeElement !== document.body) return
    // The row gets the focus instead of its button. Otherwise, pressing the key twice would also accept or decline the
    // next request.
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
