import { useState } from 'react'
import { useNavigate } from 'react-router'
import { currentProduct } from '../../shell/product/product'
import { isGuardEntry, useWayOut } from '../room/tableHistory'
import { useLeaveGuard } from './useLeaveGuard'

type Departure = { kind: 'none' } | { kind: 'asked' | 'leaving'; to: string }

interface Leaving {
  /** True if leaving costs coins, because other humans are still playing. The game server charges them. */
  isGuarded: boolean
  /** True if the player pressed "back" before the table had loaded. */
  isWanted: boolean
  /** Tells the server that the player has left for good. */
  onLeave: () => Promise<void>
}

/** Leaves a table, after a confirmation if other players would lose their partner or opponent. */
export function useDeparture({ isGuarded, isWanted, onLeave }: Leaving) {
  const navigate = useNavigate()
  const [departure, setDeparture] = useState<Departure>(() =>
    isWanted ? { kind: 'asked', to: currentProduct().routes.lobby } : { kind: 'none' },
  )
  const wayOut = useWayOut()
  /** Navigates away and keeps the seat. */
  const go = (to: string) => navigate(to, { replace: isGuardEntry() })

  const ask = (to: string = currentProduct().routes.lobby) =>
    setDeparture((departure) => (departure.kind === 'leaving' ? departure : { kind: 'asked', to }))
  useLeaveGuard(isGuarded, ask)

  async function leave() {
    if (departure.kind !== 'asked') return
    const { to } = departure
    setDeparture({ kind: 'leaving', to })
    await onLeave()
    setDeparture({ kind: 'none' })
    wayOut(to)
  }

  return {
    ask,
    /** Asks for confirmation only if leaving costs coins. */
    goOrAsk: (to: string) => (isGuarded ? ask(to) : go(to)),
    dialog: {
      open: departure.kind !== 'none',
      pending: departure.kind === 'leaving',
      onStay: () => setDeparture({ kind: 'none' }),
      onLeave: () => void leave(),
    },
  }
}
