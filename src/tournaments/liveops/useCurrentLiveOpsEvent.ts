import { useEffect, useState } from 'react'
import type { LiveOpsBannerEvent } from './liveOpsCatalogue'
import { currentLiveOpsEvent } from './liveOpsEvents'

const POLL_INTERVAL_MS = 60_000

/** Returns the current promotion, and updates once a minute. */
export function useCurrentLiveOpsEvent(): LiveOpsBannerEvent | null {
  const [event, setEvent] = useState(() => currentLiveOpsEvent())
  useEffect(() => {
    const timer = setInterval(() => setEvent(currentLiveOpsEvent()), POLL_INTERVAL_MS)
    return () => clearInterval(timer)
  }, [])
  return event
}
