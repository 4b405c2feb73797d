import { useId } from 'react'
import { PRIVATE_LEAVE_DIALOG_COPY as COPY } from '../../economy/rewards/leaveGuard'
import { Button } from '../../shell/controls/Button'
import { Dialog } from '../../shell/controls/Dialog'
import { LEAVE_TEXTS, type LeaveOccasion } from './leaveTexts'
import './LeaveMatchConfirm.css'

interface LeaveMatchConfirmProps {
  open: boolean
  pending: boolean
  errorMessage: string | null
  occasion: LeaveOccasion
  onStay: () => void
  onLeave: () => void
}

/** The question before a table is left. It takes no keys: a match is not given up by a slip. */
export function LeaveMatchConfirm(props: LeaveMatchConfirmProps) {
  const { open, pending, errorMessage, occasion, onStay, onLeave } = props
  const id = useId()
  if (!open) return null
  const { title, body, secondaryNote, footnote } = LEAVE_TEXTS[occasion]
  const isPenaltyDue = occasion === 'running'
  return (
    <Dialog
      className="leave-match"
      testId="gprm-leave-confirm"
      labelledBy={`${id}-title`}
      describedBy={`${id}-body`}
      busy={pending}
      data={{
        'data-variant': isPenaltyDue ? 'abandon-warning' : 'leave-confirm-no-penalty',
        'data-penalty-eligible': String(isPenaltyDue),
        'data-pending': String(pending),
      }}
    >
      <div className="leave-match-card">
        <p className="leave-match-eyebrow">{COPY.eyebrow}</p>
        <h2 id={`${id}-title`}>{title}</h2>
        <p id={`${id}-body`}>{body}</p>
        <p className="leave-match-note" data-testid="gprm-leave-confirm-secondary">
          {secondaryNote}
        </p>
        <div className="leave-match-ways">
          <Button
            tone="gold"
            aria-label="Stay in match"
            data-testid="gprm-leave-confirm-stay"
            disabled={pending}
            onClick={onStay}
          >
            {COPY.stay}
          </Button>
          <Button
            tone="danger"
            aria-label="Leave active match"
            data-testid="gprm-leave-confirm-return"
            busy={pending}
            onClick={onLeave}
          >
            {pending ? COPY.leavePending : COPY.leave}
          </Button>
        </div>
        {errorMessage && (
          <p className="leave-match-error" role="alert" data-testid="gprm-leave-confirm-error">
            {errorMessage}
          </p>
        )}
        {footnote && (
          <p className="leave-match-foot" data-testid="gprm-leave-confirm-foot">
            {footnote}
          </p>
        )}
      </div>
      <button
        type="button"
        className="leave-match-backdrop"
        tabIndex={-1}
        aria-label="Stay in match"
        data-testid="gprm-leave-confirm-backdrop"
        onClick={() => pending || onStay()}
      />
    </Dialog>
  )
}
