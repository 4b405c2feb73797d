import { useEffect } from 'react'
import { signedInUserId, useIdentity } from '../../accounts/session/playerIdentity'
import { onReconnectOrReturn } from '../../shell/device/onReconnectOrReturn'
import { reportFinishedMatches } from './finishedMatches'

/** Reports matches of Kestani 29 that were played offline, as soon as the device is online. */
export function KestaniMatchReporter() {
  const userId = signedInUserId(useIdentity())
  useEffect(() => {
    if (!userId) return
    void reportFinishedMatches()
    return onReconnectOrReturn(() => void reportFinishedMatches())
  }, [userId])
  return null
}
