import { useEffect, useState } from 'react'
import type { LiveOpsBannerEvent } from './liveOpsCatalogue'
import { currentLiveOpsEvent } from './liveOpsEvents'

const LOOK_AGAIN_MS = 60_000

/** An open page notices within a minute that an event has begun or ended. */
export function useCurrentLiveOpsEvent(): LiveOpsBannerEvent | null {
  const [event, setEvent] = useState(() => currentLiveOpsEvent())
  useEffect(() => {
    const timer = setInterval(() => setEvent(currentLiveOpsEvent()), LOOK_AGAIN_MS)
    return () => clearInterval(timer)
  }, [])
  return event
}
