import { useEffect, useState } from 'react'
import { useWhoPlays } from '../../accounts/session/whoPlays'
import {
  checkGuestDeviceCooldown,
  type GuestCooldownResult,
  type GuestCooldownRow,
  isGuestCooldownBlocked,
} from './guestCooldown'

/** A backend that doesn't answer keeps nobody from the tables. */
const PATIENCE_MS = 3000

/**
 * What holds this guest back from private tables, if anything. While `isChecking`, a page starts nothing by itself:
 * a table that is left at once would only add to the record.
 */
export function useGuestCooldown(): { blockedBy: GuestCooldownRow | null; isChecking: boolean } {
  // What this device did as a guest holds no member back whose session is still to be confirmed.
  const isAuthenticated = useWhoPlays().kind !== 'guest'
  const [result, setResult] = useState<GuestCooldownResult | null>(null)
  const [isOverdue, setIsOverdue] = useState(false)
  useEffect(() => {
    if (isAuthenticated) return
    let isCurrent = true
    // As a piece of work of its own: the page is seen first.
    const asking = setTimeout(async () => {
      const answer = await checkGuestDeviceCooldown()
      if (isCurrent) setResult(answer)
    }, 0)
    const overdue = setTimeout(() => setIsOverdue(true), PATIENCE_MS)
    return () => {
      isCurrent = false
      clearTimeout(asking)
      clearTimeout(overdue)
    }
  }, [isAuthenticated])
  const isBlocked = isGuestCooldownBlocked({ isAuthenticated, result })
  return {
    blockedBy: isBlocked && result?.status === 'ready' ? result.row : null,
    isChecking: !isAuthenticated && result === null && !isOverdue,
  }
}
