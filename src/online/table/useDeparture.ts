import { useState } from 'react'
import { useNavigate } from 'react-router'
import { currentProduct } from '../../shell/product/product'
import { thrownMessage } from '../../shell/texts/thrownMessage'
import { isGuardEntry, useWayOut } from '../room/tableHistory'
import { useLeaveGuard } from './useLeaveGuard'

type Departure = { kind: 'none' } | { kind: 'asked' | 'leaving'; to: string; errorMessage: string | null }

const FAILED = 'Could not leave the match'

interface Leaving {
  roomId: string
  userId: string | null
  humanSeatCount: number
  /** Leaving now would let other people down, and costs coins. */
  isGuarded: boolean
  /** The player wanted to go before the table was there. */
  isWanted: boolean
  /** Tells the table that the player is gone for good. */
  onLeave: () => Promise<void>
}

/** The way out of a table, with the question that stands before it. */
export function useDeparture({ roomId, userId, humanSeatCount, isGuarded, isWanted, onLeave }: Leaving) {
  const navigate = useNavigate()
  const [departure, setDeparture] = useState<Departure>(() =>
    isWanted ? { kind: 'asked', to: currentProduct().routes.lobby, errorMessage: null } : { kind: 'none' },
  )
  const wayOut = useWayOut()
  /** The seat stays the player's. */
  const go = (to: string) => navigate(to, { replace: isGuardEntry() })

  const ask = (to: string = currentProduct().routes.lobby) =>
    setDeparture((departure) => (departure.kind === 'leaving' ? departure : { kind: 'asked', to, errorMessage: null }))
  useLeaveGuard(isGuarded, ask)

  async function leave() {
    if (departure.kind !== 'asked') return
    const { to } = departure
    setDeparture({ kind: 'leaving', to, errorMessage: null })
    const errorMessage = isGuarded ? await payForLeaving() : null
    if (errorMessage) {
      setDeparture({ kind: 'asked', to, errorMessage })
      return
    }
    await onLeave()
    setDeparture({ kind: 'none' })
    wayOut(to)
  }

  async function payForLeaving(): Promise<string | null> {
    try {
      const { applyPrivateTableAbandonPenalty } = await import('./laterParts')
      const result = await applyPrivateTableAbandonPenalty({ userId, roomId, matchId: roomId, humanSeatCount })
      return result.status === 'error' ? result.errorMessage || FAILED : null
    } catch (error) {
      return thrownMessage(error, FAILED).slice(0, 200)
    }
  }

  return {
    ask,
    /** Asks first only where somebody would be let down. */
    goOrAsk: (to: string) => (isGuarded ? ask(to) : go(to)),
    dialog: {
      open: departure.kind !== 'none',
      pending: departure.kind === 'leaving',
      errorMessage: departure.kind === 'none' ? null : departure.errorMessage,
      onStay: () => setDeparture({ kind: 'none' }),
      onLeave: () => void leave(),
    },
  }
}
