import { type KeyboardEvent, type ReactNode, useContext, useEffect, useRef } from 'react'
import { callFocus } from '../hand/callFocus'
import { useCx } from '../profile/useCx'
import { ShownTableContext } from '../stage/shownTable'
import { useTableMark } from '../stage/tableMarks'
import './TableModal.css'

interface TableModalProps {
  label: string
  testId?: string
  className?: string
  data?: Record<`data-${string}`, string | undefined>
  /** True while the content of the panel is still being rendered. */
  isFilling?: boolean
  /** True if the player has to select a card. The hand then stays bright and clickable. */
  isAnsweredByHand?: boolean
  children: ReactNode
}

/**
 * A dialog that covers the table and keeps the focus. It is part of the scaled artboard, which is not possible with the
 * browser's `<dialog>`. Escape does not close it.
 */
export function TableModal(props: TableModalProps) {
  const { label, testId, className, data, isFilling, isAnsweredByHand = false, children } = props
  const cx = useCx()
  const panel = useRef<HTMLDivElement>(null)
  // The dialog does not take the focus if the player has to select a card, or if the table is not playable.
  const holdsFocus = !useContext(ShownTableContext) && !isAnsweredByHand
  useTableMark('modal')
  useTableMark('trump-choice', isAnsweredByHand)

  useEffect(() => {
    if (!holdsFocus) return
    const before = document.activeElement
    const callOff = callFocus({ find: () => panel.current, isModal: true })
    return () => {
      callOff()
      const isNowhere = document.activeElement === document.body
      if (isNowhere && before instanceof HTMLElement && before.isConnected) before.focus({ preventScroll: true })
    }
  }, [holdsFocus])

  const keepFocus = (event: KeyboardEvent) => {
    if (event.key !== 'Tab' || !panel.current || !holdsFocus) return
    const stops = [...panel.current.querySelectorAll<HTMLElement>('button:not(:disabled)')]
    const edge = event.shiftKey ? stops[0] : stops.at(-1)
    const isAtEdge = !stops.length || document.activeElement === edge || document.activeElement === panel.current
    if (!isAtEdge) return
    event.preventDefault()
    const next = event.shiftKey ? stops.at(-1) : stops[0]
    next?.focus()
  }

  return (
    <div className={cx('pt-modal pt-veiled', isFilling && 'pt-modal--filling')}>
      <div
        ref={panel}
        className={cx('pt-modal__panel', className)}
        role="dialog"
        aria-modal={holdsFocus}
        aria-label={label}
        tabIndex={-1}
        data-testid={testId}
        onKeyDown={keepFocus}
        {...data}
      >
        {children}
      </div>
    </div>
  )
}
