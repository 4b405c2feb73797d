import { useState } from 'react'
import { useNavigate } from 'react-router'
import { currentProduct } from '../../shell/product/product'
import { isGuardEntry, useLeaveTable } from '../room/tableHistory'
import { useLeaveGuard } from './useLeaveGuard'

type LeaveState = { kind: 'none' } | { kind: 'asked' | 'leaving'; to: string }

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
  const [leaveState, setLeaveState] = useState<LeaveState>(() =>
    isRequested ? { kind: 'asked', to: currentProduct().routes.lobby } : { kind: 'none' },
  )
  const leaveTable = useLeaveTable()
  /** Opens another page without giving up the seat. */
  const navigateKeepingSeat = (to: string) => navigate(to, { replace: isGuardEntry() })

  const confirmLeaving = (to: string = currentProduct().routes.lobby) =>
    setLeaveState((current) => (current.kind === 'leaving' ? current : { kind: 'asked', to }))
  useLeaveGuard(isGuarded, confirmLeaving)

  async function leave() {
    if (leaveState.kind !== 'asked') return
    const { to } = leaveState
    setLeaveState({ kind: 'leaving', to })
    await onLeave()
    setLeaveState({ kind: 'none' })
    leaveTable(to)
  }

  return {
    openDialog: confirmLeaving,
    /** Opens another page. Asks for confirmation first if leaving costs coins. */
    navigateOrConfirm: (to: string) => (isGuarded ? confirmLeaving(to) : navigateKeepingSeat(to)),
    dialog: {
      open: leaveState.kind !== 'none',
      pending: leaveState.kind === 'leaving',
      onStay: () => setLeaveState({ kind: 'none' }),
      onLeave: () => void leave(),
    },
  }
}
