import { useEffect } from 'react'
import { useSearchParams } from 'react-router'
import { isOnboardingDone, markOnboardingSkipped } from '../learn/onboarding/onboardingRecord'
import { loadGamePage } from './loadGamePage'
import { loadRoomPlace } from './loadRoomPlace'
import { PageLoader } from './PageLoader'
import { placeIn } from './placeIn'

/** The table's own code and pictures come first. */
const AFTER_TABLE_MS = 5000

/** `/game` is a match on the device, or a place at a table on the game server when the address names its room. */
export function GameRoute() {
  const [query] = useSearchParams()
  const isLocal = !placeIn(query)
  useEffect(() => {
    if (!isLocal) return
    // Whoever is at a table has gone past the first steps, whichever way they left them.
    if (!isOnboardingDone()) markOnboardingSkipped()
    // A match on the device ends well without a connection, too.
    const timer = setTimeout(() => import('../table/pages/MatchSummaryPage').catch(() => {}), AFTER_TABLE_MS)
    return () => clearTimeout(timer)
  }, [isLocal])
  return isLocal ? <PageLoader key="device" load={loadGamePage} /> : <PageLoader key="room" load={loadRoomPlace} />
}
