import { type KeyboardEvent, type ReactNode, useContext, useEffect, useRef } from 'react'
import { requestFocus } from '../hand/requestFocus'
import { useCx } from '../profile/useCx'
import { DisplayOnlyContext } from '../stage/displayOnlyTable'
import { useStageFlag } from '../stage/stageFlags'
import './TableModal.css'

interface TableModalProps {
  label: string
  testId?: string
  className?: string
  data?: Record<`data-${string}`, string | undefined>
  /** True while the content of the panel is still being rendered. */
  isContentPending?: boolean
  /** True if the player has to select a card. The hand then stays bright and clickable. */
  requiresCardSelection?: boolean
  children: ReactNode
}

/**
 * A dialog that covers the table and keeps the focus. It is part of the scaled artboard, which is not possible with the
 * browser's `<dialog>`. Escape does not close it.
 */
export function TableModal(props: TableModalProps) {
  const { label, testId, className, data, isContentPending, requiresCardSelection = false, children } = props
  const cx = useCx()
  const panel = useRef<HTMLDivElement>(null)
  // The dialog does not take the focus if the player has to select a card, or if the table is not playable.
  const holdsFocus = !useContext(DisplayOnlyContext) && !requiresCardSelection
  useStageFlag('modal')
  useStageFlag('trump-choice', requiresCardSelection)

  useEffect(() => {
    if (holdsFocus) return requestFocus({ find: () => panel.current, isModal: true })
  }, [holdsFocus])

  const keepFocus = (event: KeyboardEvent) => {
    if (event.key !== 'Tab' || !panel.current || !holdsFocus) return
    const focusableButtons = [...panel.current.querySelectorAll<HTMLElement>('button:not(:disabled)')]
    const outermostButton = event.shiftKey ? focusableButtons[0] : focusableButtons.at(-1)
    const isAtEdge =
      !focusableButtons.length || document.activeElement === outermostButton || document.activeElement === panel.current
    if (!isAtEdge) return
    event.preventDefault()
    const next = event.shiftKey ? focusableButtons.at(-1) : focusableButtons[0]
    next?.focus()
  }

  return (
    <div className={cx('pt-modal pt-veiled', isContentPending && 'pt-modal--filling')}>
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
