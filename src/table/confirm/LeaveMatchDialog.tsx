/*
 * Supplies the text and the two buttons for the question whether to abandon a local match. It
 * holds no state: the stay button and every way of dismissing the dialog lead to `onStay`, and
 * only the other button calls `onLeave`.
 */
import { Button } from '../../shell/controls/Button'
import { ConfirmDialog } from './ConfirmDialog'

interface LeaveMatchDialogProps {
  onStay: () => void
  onLeave: () => void
}

/** Asks for confirmation before Back ends a match on this device. */
export function LeaveMatchDialog({ onStay, onLeave }: LeaveMatchDialogProps) {
  return (
    <ConfirmDialog
      testId="leave-match"
      title="LEAVE MATCH?"
      body="This match is played on your device only. If you leave now, it ends without a result."
      stayLabel="Stay in match"
      onStay={onStay}
    >
      <div className="table-question__ways">
        <Button tone="gold" data-testid="leave-match-stay" onClick={onStay}>
          STAY IN MATCH
        </Button>
        <Button tone="danger" data-testid="leave-match-leave" onClick={onLeave}>
          LEAVE MATCH
        </Button>
      </div>
    </ConfirmDialog>
  )
}
