import { useState } from 'react'
import { useNavigate } from 'react-router'
import { currentProduct } from '../../shell/product/product'
import { isGuardEntry, useLeaveTableOnce } from '../room/tableHistory'
import { useLeaveGuard } from './useLeaveGuard'

interface LeaveConfirmationOptions {
  /** True if the game server charges coins for leaving, because other humans are still playing. */
  isGuarded: boolean
  /** True if the player pressed "back" before the table had loaded. */
  isRequested: boolean
  /** Tells the server that the player has left for good. */
  onLeave: () => Promise<void>
}

/** Leaves a table after the player has confirmed it in a dialog. */
export function useLeaveConfirmation({ isGuarded, isRequested, onLeave }: LeaveConfirmationOptions) {
  const navigate = useNavigate()
  /** The page to open once the player has confirmed. Null while the dialog is closed. */
  const [target, setTarget] = useState<string | null>(() => (isRequested ? currentProduct().routes.lobby : null))
  const { isLeaving, leave } = useLeaveTableOnce(async () => {
    await onLeave()
    setTarget(null)
  })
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
    dialog: {
      open: target !== null,
      pending: isLeaving,
      onStay: () => setTarget(null),
      onLeave: () => void (target && leave(target)),
    },
  }
}
