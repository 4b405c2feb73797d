import { useEffect } from 'react'
import { createPortal } from 'react-dom'
import { useLocation } from 'react-router'
import { useTopDialog } from '../../shell/controls/openDialogs'
import { useTapPause } from '../../shell/hooks/useTapPause'
import { isAtOrBelow } from '../../shell/product/isAtOrBelow'
import { PRODUCTS } from '../../shell/product/product'
import { FriendInviteToast } from './FriendInviteToast'
import { useFriendInvites } from './useFriendInvites'
import './FriendInviteToastStack.css'

/**
 * Pages that show a table. Playing cards or buttons are at the lower edge of the screen there, so invites are shown at
 * the upper edge.
 */
const TABLE_PATHS = [PRODUCTS.velmora304.routes.play, PRODUCTS.kestani29.routes.play, '/zoze/play', '/private-room']

/** Invites to friends' tables, shown at the edge of the screen on every page. */
export function FriendInviteToastStack() {
  const { invites, confirmingInviteId, clearConfirmation, accept, decline } = useFriendInvites()
  const { pathname } = useLocation()
  const isAtTable = isAtOrBelow(pathname, TABLE_PATHS)
  const dialog = useTopDialog()
  useEffect(() => {
    if (!dialog) clearConfirmation()
  }, [dialog, clearConfirmation])
  // An accepted invite is hidden while a dialog asks whether the player wants to leave the current match for it.
  const visibleInvites = invites.filter(({ inviteId }) => dialog === null || inviteId !== confirmingInviteId)
  const ignoreRepeatedTaps = useTapPause(visibleInvites.map(({ roomCode }) => roomCode))
  if (visibleInvites.length === 0) return null
  const stack = (
    <section
      className="invite-toasts"
      aria-label="Incoming friend invites"
      data-testid="friend-invite-toast-stack"
      data-at-table={isAtTable || undefined}
      onClickCapture={ignoreRepeatedTaps}
    >
      {visibleInvites.map((invite) => (
        <FriendInviteToast
          key={invite.inviteId}
          invite={invite}
          onAccept={() => accept(invite.inviteId)}
          onDecline={() => decline(invite.inviteId)}
        />
      ))}
    </section>
  )
  return dialog ? createPortal(stack, dialog) : stack
}
