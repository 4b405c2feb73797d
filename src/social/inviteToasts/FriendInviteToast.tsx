/*
 * Renders one invite as a card with the sender's portrait, the room code, two answer buttons and a
 * bar that shrinks until the invite expires. The card does not store the answer: its buttons only
 * call the parent's callbacks, and the parent decides when the card disappears.
 */
import { INVITE_TTL_MS, type TableInvite } from '../../online/invites/tableInviteChannel'
import { Button } from '../../shell/controls/Button'
import { Portrait } from '../../shell/controls/Portrait'
import { useSecondsLeft } from '../../shell/hooks/useSecondsLeft'
import { nameInitial } from '../../shell/texts/nameInitial'

interface FriendInviteToastProps {
  invite: TableInvite
  onAccept: () => void
  onDecline: () => void
}

export function FriendInviteToast({ invite, onAccept, onDecline }: FriendInviteToastProps) {
  const { inviteId, fromDisplayName, fromAvatarUrl, roomCode, expiresAt } = invite
  const secondsLeft = useSecondsLeft(expiresAt) ?? 0
  // With a lifetime of 60,000 ms, 15 seconds left give 0.25, a quarter of the bar. The limit of 1
  // keeps the bar at its full width if the expiry is further away than one lifetime.
  const timeShare = Math.min(1, (secondsLeft * 1000) / INVITE_TTL_MS)
  // Several cards can be on the page at once, so each needs its own id.
  const titleId = `v304-invite-title-${inviteId}`
  return (
    <div
      className="v-card invite-toast"
      role="alertdialog"
      aria-live="polite"
      aria-labelledby={titleId}
      data-testid="friend-invite-toast"
      data-invite-id={inviteId}
    >
      <Portrait photo={fromAvatarUrl} letter={nameInitial(fromDisplayName)} aria-hidden="true" />
      <div className="invite-toast-words">
        <p>
          <strong translate="no">{fromDisplayName}</strong> invited you to a private table
        </p>
        <p className="v-note" id={titleId}>
          Join their table <code translate="no">{roomCode}</code>
        </p>
      </div>
      <div className="invite-toast-answers">
        <Button size="small" data-testid="friend-invite-toast-decline" onClick={onDecline}>
          Decline
        </Button>
        <Button size="small" tone="gold" data-testid="friend-invite-toast-accept" onClick={onAccept}>
          Join Table
        </Button>
      </div>
      <i className="invite-toast-time" aria-hidden="true" style={{ transform: `scaleX(${timeShare})` }} />
    </div>
  )
}
