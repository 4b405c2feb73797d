import { useId, useState } from 'react'
import { Button } from '../../shell/controls/Button'
import { Dialog } from '../../shell/controls/Dialog'
import { useTimePassed } from '../../table/cinematics/useTimePassed'
import { ReconnectRing } from './ReconnectRing'
import { useReconnectCountdown } from './useReconnectCountdown'
import './ReconnectingModal.css'

export interface ReconnectingModalProps {
  kind: 'pending' | 'error'
  roomId: string
  /** The text for the server's error. Not set if the seat was lost because the player was away for too long. */
  errorReason?: string
  /** True if the seat is lost. Never changes back while the modal is open. */
  fatal?: boolean
  /**
   * True if the player has pressed "back". The button "Back to lobby" is then shown immediately instead of after ten
   * seconds.
   */
  isLeaving?: boolean
  onRetry: () => void
  onReturnToPrivatePlay?: () => void
  onReturnToLobby?: () => void
}

const SHOW_EXIT_AFTER_MS = 10_000

const TITLES = { pending: "We've got your seat", error: 'Reconnect hiccup — retrying' }

/**
 * Shown instead of the table while the page gets the player's seat back from the server. It has no keyboard shortcuts.
 */
export function ReconnectingModal(props: ReconnectingModalProps) {
  const { kind, errorReason, onReturnToPrivatePlay, onReturnToLobby } = props
  const id = useId()
  const [end, setEnd] = useState<{ reason?: string } | null>(null)
  if (props.fatal && !end) setEnd({ reason: errorReason })
  const isOver = end !== null
  const { tryNow, progress, secondsLeft } = useReconnectCountdown(!isOver, props.onRetry)
  const isExitShown = useTimePassed(SHOW_EXIT_AFTER_MS)
  const code = <b translate="no">{props.roomId.toUpperCase()}</b>
  const onLeave = onReturnToPrivatePlay ?? onReturnToLobby ?? props.onRetry
  return (
    <Dialog
      className="reconnecting"
      testId="reconnecting-modal"
      labelledBy={`${id}-title`}
      data={{ 'data-kind': kind, 'data-fatal': isOver ? 'true' : undefined }}
    >
      <div className="v-sheet reconnecting-card" data-testid="reconnecting-modal-card">
        <ReconnectRing progress={progress} active={!isOver} />
        <h2 id={`${id}-title`} data-testid="reconnecting-modal-title">
          {end ? (end.reason ? 'There is no table to come back to' : 'Reconnect token expired') : TITLES[kind]}
        </h2>
        <p data-testid="reconnecting-modal-body">
          {end?.reason ? (
            end.reason
          ) : isOver ? (
            <>
              The seat-restore window for table {code} has elapsed. Return to the lobby and rejoin — your friends will
              see you back in their room.
            </>
          ) : (
            <>Holding table {code} open. We'll re-bind your seat as soon as the connection's back.</>
          )}
        </p>
        {errorReason && !isOver && (
          <p className="reconnecting-reason" data-testid="reconnecting-modal-reason">
            {errorReason}
          </p>
        )}
        {!isOver && (
          <p className="reconnecting-countdown" data-testid="reconnecting-modal-countdown">
            Next try in <span translate="no">{secondsLeft}s</span>
          </p>
        )}
        <div className="v-ways">
          <Button tone="gold" data-testid="reconnecting-modal-retry" onClick={isOver ? onLeave : tryNow}>
            {isOver ? 'Return to Private Play' : 'Try now'}
          </Button>
          {(isOver || isExitShown || props.isLeaving) && onReturnToLobby && (
            <Button data-testid="reconnecting-modal-return-to-lobby" onClick={onReturnToLobby}>
              Back to lobby
            </Button>
          )}
        </div>
      </div>
    </Dialog>
  )
}
