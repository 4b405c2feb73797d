import { type ReactNode, useLayoutEffect, useRef } from 'react'

interface PlayerRowsProps {
  label: string
  testId: string
  children: ReactNode
}

/** A list whose rows go as soon as they are answered. The focus then moves on to the next one, or to the page's part after the last. */
export function PlayerRows({ label, testId, children }: PlayerRowsProps) {
  const list = useRef<HTMLUListElement>(null)
  const held = useRef<{ button: Element; place: number } | null>(null)

  useLayoutEffect(() => {
    const rows = list.current?.children
    if (!rows || !held.current || held.current.button.isConnected) return
    const { place } = held.current
    held.current = null
    // Somebody who has gone elsewhere meanwhile is not called back.
    if (document.activeElement && document.activeElement !== document.body) return
    // The row, not its button: whoever presses once more must not answer the next person as well.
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
