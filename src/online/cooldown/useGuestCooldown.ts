import { useCallback, useEffect, useState } from 'react'
import { useIdentity } from '../../accounts/session/playerIdentity'
import {
  checkGuestDeviceCooldown,
  type GuestCooldownResult,
  type GuestCooldownRow,
  isGuestCooldownBlocked,
} from './guestCooldown'

/** The timeout of the check. If the backend does not respond in time, the player is not blocked. */
const TIMEOUT_MS = 3000

type GuestCooldown = { blockedBy: GuestCooldownRow | null; isChecking: boolean; checkAgain: () => void }

/**
 * Returns the block on this guest, if there is one. While `isChecking`, pages must not join a table automatically: a
 * blocked guest would have to leave the table again, which extends the block.
 */
export function useGuestCooldown(): GuestCooldown {
  // A member whose session is still being confirmed must not be blocked by what guests did on this device.
  const isAuthenticated = useIdentity().kind !== 'guest'
  const [result, setResult] = useState<GuestCooldownResult | null>(null)
  const [isOverdue, setIsOverdue] = useState(false)
  const [checkCount, setCheckCount] = useState(0)
  const checkAgain = useCallback(() => setCheckCount((count) => count + 1), [])
  // biome-ignore lint/correctness/useExhaustiveDependencies: `checkAgain` must repeat the check
  useEffect(() => {
    if (isAuthenticated) return
    let isCurrent = true
    // Not started by a timer, which takes up to a second in a hidden tab: the players of a rematch wait for this guest.
    queueMicrotask(async () => {
      if (!isCurrent) return
      const result = await checkGuestDeviceCooldown()
      if (isCurrent) setResult(result)
    })
    const timeoutTimer = setTimeout(() => setIsOverdue(true), TIMEOUT_MS)
    return () => {
      isCurrent = false
      clearTimeout(timeoutTimer)
    }
  }, [isAuthenticated, checkCount])
  const isBlocked = isGuestCooldownBlocked({ isAuthenticated, result })
  return {
    blockedBy: isBlocked && result?.status === 'ready' ? result.row : null,
    isChecking: !isAuthenticated && result === null && !isOverdue,
    checkAgain,
  }
}
