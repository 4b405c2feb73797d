import { Children, isValidElement, type ReactNode, useLayoutEffect, useRef } from 'react'
import { useTapPause } from '../../shell/hooks/useTapPause'

interface PlayerRowsProps {
  label: string
  testId: string
  /** Rows with a unique key. */
  children: ReactNode
}

/**
 * A list of players. If an action removes the focused row, the next row gets the focus, or the tab panel if the list is
 * empty.
 */
export function PlayerRows({ label, testId, children }: PlayerRowsProps) {
  const rows = Children.toArray(children).map((row) => (isValidElement(row) ? String(row.key) : ''))
  const ignoreRepeatedTaps = useTapPause(rows)
  const list = useRef<HTMLUListElement>(null)
  const focusedRow = useRef<{ button: Element; index: number } | null>(null)

  useLayoutEffect(() => {
    const rows = list.current?.children
    if (!rows || !focusedRow.current || focusedRow.current.button.isConnected) return
    const { index } = focusedRow.current
    focusedRow.current = null
    // If the player has focused another element meanwhile, the focus stays there.
    if (document.activeElement && document.activeElement !== document.body) return
    // The row gets the focus instead of its button. Otherwise, pressing Enter twice would also accept or decline the
    // next request.
    const next = rows[Math.min(index, rows.length - 1)] ?? list.current?.closest('[role="tabpanel"]')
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
      onClickCapture={ignoreRepeatedTaps}
      onFocus={({ target, currentTarget }) => {
        const index = [...currentTarget.children].findIndex((row) => row.contains(target))
        focusedRow.current = index < 0 ? null : { button: target, index }
      }}
      onBlur={({ target }) => {
        if (target.isConnected && document.hasFocus()) focusedRow.current = null
      }}
    >
      {children}
    </ul>
  )
}
