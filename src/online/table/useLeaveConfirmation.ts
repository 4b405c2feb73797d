import { useEffect, useState } from 'react'
import { useNavigate } from 'react-router'
import { onDestinationGone } from '../../shell/history/leaveGuard'
import { currentProduct } from '../../shell/product/product'
import { agreeToInvitation, forgetAgreement, isInvitation } from '../invites/agreedInvitation'
import { isGuardEntry, useLeaveTableOnce } from '../room/tableHistory'
import { useLeaveGuard } from './useLeaveGuard'

interface LeaveConfirmationOptions {
  roomId: string
  /** True if the game server charges coins for leaving, because other humans are still playing. */
  isGuarded: boolean
  /** True if the player pressed "back" before the table had loaded. */
  isRequested: boolean
  /** Tells the server that the player has left for good. */
  onLeave: () => Promise<void>
}

/** Leaves a table after the player has confirmed it in a dialog. */
export function useLeaveConfirmation({ roomId, isGuarded, isRequested, onLeave }: LeaveConfirmationOptions) {
  const navigate = useNavigate()
  /** The page to open once the player has confirmed. Null while the dialog is closed. */
  const [target, setTarget] = useState<string | null>(() => (isRequested ? currentProduct().routes.lobby : null))
  const joinsFriend = target !== null && isInvitation(target)
  const { isLeaving, leave } = useLeaveTableOnce(async () => {
    // The friend's table may be full or closed, so the seat is kept until the player has the new one.
    if (joinsFriend) agreeToInvitation(roomId, target)
    else await onLeave()
    setTarget(null)
  })
  useEffect(forgetAgreement, [])
  useEffect(() => onDestinationGone((path) => setTarget((asked) => (asked === path ? null : asked))), [])
  /** Opens another page without giving up the seat. */
  const navigateKeepingSeat = (to: string) => navigate(to, { replace: isGuardEntry() })

  const confirmLeaving = (to: string = currentProduct().routes.lobby) => {
    if (!isLeaving) setTarget(to)
  }
  useLeaveGuard(isGuarded, confirmLeaving)

  return {
    openDialog: confirmLeaving,
    /** Opens another page. Asks for confirmation first if leaving costs coins. */
    navigateOrConfirm: (to: string) => (isGuarded ? confirmLeaving(to) : navigateKeepingSeat(to)),
    /** True if the player is asked because of an invitation to another table. */
    joinsFriend,
    dialog: {
      open: target !== null,
      pending: isLeaving,
      onStay: () => setTarget(null),
      onLeave: () => void (target && leave(target)),
    },
  }
}
