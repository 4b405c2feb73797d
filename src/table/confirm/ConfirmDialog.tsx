import { type ReactNode, useId } from 'react'
import { Dialog } from '../../shell/controls/Dialog'
import './ConfirmDialog.css'

interface ConfirmDialogProps {
  testId: string
  eyebrow?: string
  title: string
  body: ReactNode
  /** The screen-reader label of the area around the dialog. A click there keeps the player at the table. */
  stayLabel: string
  /** Called when the player decides to stay at the table, also with Escape or Back. */
  onStay: () => void
  busy?: boolean
  data?: Record<`data-${string}`, string | undefined>
  /** The buttons of the dialog, and any other content below the text. */
  children: ReactNode
}

/** Asks for confirmation before a player leaves a table. */
export function ConfirmDialog(props: ConfirmDialogProps) {
  const { testId, eyebrow, title, body, stayLabel, onStay, busy, data, children } = props
  const id = useId()
  return (
    <Dialog
      className="table-question"
      testId={testId}
      labelledBy={`${id}-title`}
      describedBy={`${id}-body`}
      busy={busy}
      data={data}
      onDismiss={onStay}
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
