import { useEffect } from 'react'
import { memberId, useWhoPlays } from '../../accounts/session/whoPlays'
import { onReturn } from '../../shell/device/onReturn'
import { tellFinishedMatches } from './finishedMatches'

/** Reports matches of 29 that were played offline, on any page, as soon as the device is online. */
export function KestaniMatchReporter() {
  const userId = memberId(useWhoPlays())
  useEffect(() => {
    if (!userId) return
    void tellFinishedMatches()
    return onReturn(() => void tellFinishedMatches())
  }, [userId])
  return null
}
