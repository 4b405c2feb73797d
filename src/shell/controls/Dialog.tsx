import { type ReactNode, useEffect, useRef } from 'react'
import { useClosesOnBack } from '../history/useClosesOnBack'
import { registerDialog } from './openDialogs'
import { enterTopLayer, reopenIfClosedByBrowser } from './topLayer'
import { useCloseReason } from './useCloseReason'
import './Dialog.css'

type DialogProps = {
  /** Called on Escape, on a click outside the dialog's content, and on the Back button of the browser or phone. */
  onDismiss?: () => void
  /** Called on the Back button instead of `onDismiss`. Without `onDismiss`, Escape and outside clicks do nothing. */
  onBack?: () => void
  /** Called on a click outside the dialog's content instead of `onDismiss`. */
  onOutsideClick?: () => void
  /** Escape does not close the dialog; an outside click still does. */
  ignoresEscape?: boolean
  label?: string
  labelledBy?: string
  describedBy?: string
  /** "alertdialog" is for a question that interrupts the player. */
  role?: 'dialog' | 'alertdialog'
  className?: string
  testId?: string
  /** While true, the dialog cannot be dismissed. */
  busy?: boolean
  data?: Record<`data-${string}`, string | undefined>
  children: ReactNode
}

/**
 * A modal dialog based on the `dialog` element, which traps the focus and restores it on close. Render the component
 * only while the dialog is open. `className` styles the box.
 */
export function Dialog(props: DialogProps) {
  const { onDismiss, onBack = onDismiss, onOutsideClick = onDismiss, ignoresEscape } = props
  const { label, labelledBy, describedBy, role, className, testId, busy, data, children } = props
  const dialog = useRef<HTMLDialogElement>(null)
  // True if the mouse button was pressed inside the content. Selecting text can start inside and end outside, which
  // must not close the dialog.
  const pressedInside = useRef(false)
  const hasReceivedClick = useRef(false)
  const readCloseReason = useCloseReason()

  useEffect(() => {
    const element = dialog.current
    const previousFocus = document.activeElement
    const close = element && enterTopLayer(element)
    const unregister = element && registerDialog(element)
    return () => {
      unregister?.()
      close?.()
      if (previousFocus instanceof HTMLElement && previousFocus.isConnected) previousFocus.focus()
    }
  }, [])

  const goBack = () => {
    if (!busy) onBack?.()
  }
  useClosesOnBack(onBack !== undefined, goBack)

  return (
    // biome-ignore lint/a11y/useKeyWithClickEvents: onCancel handles Escape
    <dialog
      ref={dialog}
      role={role}
      aria-label={label}
      aria-labelledby={labelledBy}
      aria-describedby={describedBy}
      aria-busy={busy || undefined}
      className={className ? `shell-dialog ${className}` : 'shell-dialog'}
      data-testid={testId}
      {...data}
      onCancel={(event) => {
        event.preventDefault()
        if (readCloseReason() === 'escape') {
          if (!busy && !ignoresEscape) onDismiss?.()
        } else if (onBack) goBack()
        // Without `onBack`, the Back button leaves the page.
        else window.history.back()
      }}
      onClose={({ currentTarget }) => reopenIfClosedByBrowser(currentTarget)}
      onClickCapture={(event) => {
        // A double click opens the dialog with its first click. The second click is ignored, because it could close the
        // dialog at once.
        if (event.detail < 2) hasReceivedClick.current = true
        if (hasReceivedClick.current) return
        event.preventDefault()
        event.stopPropagation()
      }}
      onPointerDown={({ target, currentTarget }) => {
        pressedInside.current = target !== currentTarget
      }}
      onClick={({ target, currentTarget }) => {
        if (target === currentTarget && !pressedInside.current && !busy) onOutsideClick?.()
        pressedInside.current = false
      }}
    >
      {children}
    </dialog>
  )
}
