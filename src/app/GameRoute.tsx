import { useEffect } from 'react'
import { useSearchParams } from 'react-router'
import { isOnboardingDone, markOnboardingSkipped } from '../learn/onboarding/onboardingRecord'
import { loadGamePage, loadRoomPlace } from './loadPages'
import { PageLoader } from './PageLoader'
import { placeIn } from './placeIn'

/** `/game` is a match on the device, or a place at a table on the game server when the address names its room. */
export function GameRoute() {
  const [query] = useSearchParams()
  const isLocal = !placeIn(query)
  useEffect(() => {
    // Whoever is at a table has gone past the first steps, whichever way they left them.
    if (isLocal && !isOnboardingDone()) markOnboardingSkipped()
  }, [isLocal])
  return isLocal ? <PageLoader key="device" load={loadGamePage} /> : <PageLoader key="room" load={loadRoomPlace} />
}
