import { type ReactNode, useId } from 'react'
import { Dialog } from '../../shell/controls/Dialog'
import './ConfirmDialog.css'

interface ConfirmDialogProps {
  testId: string
  eyebrow?: string
  title: string
  body: string
  /**
   * The button that keeps the player at the table. A click outside has the same effect, and so has Escape if
   * `closesOnEscape` is set.
   */
  stayLabel: string
  onStay: () => void
  closesOnEscape?: boolean
  busy?: boolean
  data?: Record<`data-${string}`, string | undefined>
  /** The buttons to leave, and any content around them. */
  children: ReactNode
}

/** Asks for confirmation before a player leaves a table. */
export function ConfirmDialog(props: ConfirmDialogProps) {
  const { testId, eyebrow, title, body, stayLabel, onStay, closesOnEscape, busy, data, children } = props
  const id = useId()
  return (
    <Dialog
      className="table-question"
      testId={testId}
      labelledBy={`${id}-title`}
      describedBy={`${id}-body`}
      busy={busy}
      data={data}
      onDismiss={closesOnEscape ? onStay : undefined}
      onBack={onStay}
    >
      <div className="v-sheet table-question__card">
        {eyebrow && <p className="table-question__eyebrow">{eyebrow}</p>}
        <h2 id={`${id}-title`}>{title}</h2>
        <p id={`${id}-body`}>{body}</p>
        {children}
      </div>
      <button
        type="button"
        className="table-question__beside"
        tabIndex={-1}
        aria-label={stayLabel}
        data-testid={`${testId}-backdrop`}
        onClick={() => busy || onStay()}
      />
    </Dialog>
  )
}
