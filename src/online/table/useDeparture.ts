import { useState } from 'react'
import { useNavigate } from 'react-router'
import { currentProduct } from '../../shell/product/product'
import { isGuardEntry, useWayOut } from '../room/tableHistory'
import { useLeaveGuard } from './useLeaveGuard'

type Departure = { kind: 'none' } | { kind: 'asked' | 'leaving'; to: string }

interface Leaving {
  /** Leaving now would let other people down, and costs coins, which the game server takes. */
  isGuarded: boolean
  /** The player wanted to go before the table was there. */
  isWanted: boolean
  /** Tells the table that the player is gone for good. */
  onLeave: () => Promise<void>
}

/** The way out of a table, with the question that stands before it. */
export function useDeparture({ isGuarded, isWanted, onLeave }: Leaving) {
  const navigate = useNavigate()
  const [departure, setDeparture] = useState<Departure>(() =>
    isWanted ? { kind: 'asked', to: currentProduct().routes.lobby } : { kind: 'none' },
  )
  const wayOut = useWayOut()
  /** The seat stays the player's. */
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
    /** Asks first only where somebody would be let down. */
    goOrAsk: (to: string) => (isGuarded ? ask(to) : go(to)),
    dialog: {
      open: departure.kind !== 'none',
      pending: departure.kind === 'leaving',
      onStay: () => setDeparture({ kind: 'none' }),
      onLeave: () => void leave(),
    },
  }
}
