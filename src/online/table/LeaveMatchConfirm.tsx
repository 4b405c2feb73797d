/*
 * Shows the question that stands between a player and leaving a match. The occasion selects the
 * texts and decides whether the dialog is marked as a warning about a penalty. The component holds
 * no state: the parent opens it, reports a running request through a flag and acts on the two
 * callbacks.
 */
import { PRIVATE_LEAVE_DIALOG_COPY as COPY } from '../../economy/rewards/leaveGuard'
import { Button } from '../../shell/controls/Button'
import { ConfirmDialog } from '../../table/confirm/ConfirmDialog'
import { LEAVE_TEXTS, type LeaveQuestion } from './leaveTexts'

interface LeaveMatchConfirmProps {
  open: boolean
  /**
   * While true, the stay button is disabled and the leave button shows its pending text. Its
   * accessible name stays the same.
   */
  pending: boolean
  occasion: LeaveQuestion
  onStay: () => void
  onLeave: () => void
}

/** Asks for confirmation before the player leaves a table. */
export function LeaveMatchConfirm(props: LeaveMatchConfirmProps) {
  const { open, pending, occasion, onStay, onLeave } = props
  // Must come before the texts are looked up and the dialog is built, so nothing of it is mounted
  // while closed.
  if (!open) return null
  const { title, body, secondaryNote, footnote } = LEAVE_TEXTS[occasion]
  // Affects only the data attributes, not the wording: "running" gives the variant
  // "abandon-warning" and "true" for eligibility.
  const isPenaltyDue = ['running', 'running-guest', 'joins-friend'].includes(occasion)
  return (
    <ConfirmDialog
      testId="gprm-leave-confirm"
      eyebrow={COPY.eyebrow}
      title={title}
      body={body}
      stayLabel="Stay in match"
      onStay={onStay}
      busy={pending}
      data={{
        'data-variant': isPenaltyDue ? 'abandon-warning' : 'leave-confirm-no-penalty',
        'data-penalty-eligible': String(isPenaltyDue),
        'data-pending': String(pending),
      }}
    >
      <p className="table-question__note" data-testid="gprm-leave-confirm-secondary">
        {secondaryNote}
      </p>
      <div className="table-question__ways">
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
      {footnote && (
        <p className="table-question__foot" data-testid="gprm-leave-confirm-foot">
          {footnote}
        </p>
      )}
    </ConfirmDialog>
  )
}
