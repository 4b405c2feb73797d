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
  /** More is to come before the panel shows. */
  isFilling?: boolean
  /** The answer lies in the hand, which stays as bright and as easy to reach as the panel. */
  isAnsweredByHand?: boolean
  children: ReactNode
}

/**
 * A panel that covers the whole artboard: nothing behind it can be touched, and the focus stays in it while it is up.
 * It lies on the table and is scaled with it, which the browser's own dialogs cannot do. Escape does not close it.
 */
export function TableModal(props: TableModalProps) {
  const { label, testId, className, data, isFilling, isAnsweredByHand = false, children } = props
  const cx = useCx()
  const panel = useRef<HTMLDivElement>(null)
  // The answer may lie in the hand; a table that is only shown asks nobody.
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
