import { type ReactNode, useEffect, useRef } from 'react'
import { useClosesOnBack } from '../history/useClosesOnBack'
import { enterDialog } from './openDialogs'
import { enterTopLayer } from './topLayer'
import { useCloseRequests } from './useCloseRequests'
import './Dialog.css'

type DialogProps = {
  /** Called when the player asks to leave: Escape, Back, or a press beside the dialog. Absent: only its own buttons close it. */
  onDismiss?: () => void
  /** What Back means for a dialog that neither Escape nor a press beside it closes. */
  onBack?: () => void
  /** Escape does not ask for it; a press beside the dialog still does. */
  ignoresEscape?: boolean
  label?: string
  labelledBy?: string
  describedBy?: string
  /** "alertdialog" for a question that interrupts. */
  role?: 'dialog' | 'alertdialog'
  className?: string
  testId?: string
  /** Nothing dismisses it while it works. */
  busy?: boolean
  data?: Record<`data-${string}`, string | undefined>
  children: ReactNode
}

/**
 * A modal dialog on the browser's own element: it holds the focus, lies above everything and gives the focus back.
 * Render it while it is open. The style of its box belongs to `className`.
 */
export function Dialog(props: DialogProps) {
  const { onDismiss, onBack = onDismiss, ignoresEscape, label, labelledBy, describedBy, role } = props
  const { className, testId, busy, data, children } = props
  const dialog = useRef<HTMLDialogElement>(null)
  // A press that begins inside, as when text is marked, may end beside the content.
  const pressedInside = useRef(false)
  const isMet = useRef(false)
  const readRequest = useCloseRequests()

  useEffect(() => {
    const element = dialog.current
    const before = document.activeElement
    const close = element && enterTopLayer(element)
    const leave = element && enterDialog(element)
    return () => {
      leave?.()
      close?.()
      if (before instanceof HTMLElement && before.isConnected) before.focus()
    }
  }, [])

  const goBack = () => {
    if (!busy) onBack?.()
  }
  useClosesOnBack(onBack !== undefined, goBack)

  return (
    // biome-ignore lint/a11y/useKeyWithClickEvents: Escape reaches onCancel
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
        if (readRequest() === 'escape') {
          if (!busy && !ignoresEscape) onDismiss?.()
        } else if (onBack) goBack()
        // Back does not close this dialog: it is meant for the page.
        else window.history.back()
      }}
      onClose={({ currentTarget }) => {
        // A second Escape in a row closes the element whatever `cancel` has said.
        if (currentTarget.isConnected && !currentTarget.open) currentTarget.showModal()
      }}
      onClickCapture={(event) => {
        // The second press of a double click that opened the dialog is not meant for it: it would close it at once.
        if (event.detail < 2) isMet.current = true
        if (isMet.current) return
        event.preventDefault()
        event.stopPropagation()
      }}
      onPointerDown={({ target, currentTarget }) => {
        pressedInside.current = target !== currentTarget
      }}
      onClick={({ target, currentTarget }) => {
        if (target === currentTarget && !pressedInside.current && !busy) onDismiss?.()
        pressedInside.current = false
      }}
    >
      {children}
    </dialog>
  )
}
