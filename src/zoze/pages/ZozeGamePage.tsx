import { useState } from 'react'
import { LeaveConfirmation } from '../../table/confirm/LeaveConfirmation'
import { TableFrame } from '../../table/frame/TableFrame'
import { useZozeMatch } from '../match/useZozeMatch'
import { useZozeSound } from '../match/useZozeSound'
import type { ZozeSettings } from '../match/zozeGame'
import { ZozeTable } from '../table/ZozeTable'

declare global {
  interface Window {
    /**
     * Settings of browser tests, which speed up a match or start it near its end. Only builds for these tests read
     * them.
     */
    __zoze_settings?: Partial<ZozeSettings>
  }
}

/** A match of Zoze on this device against three bots. */
export function ZozeGamePage() {
  const [settings] = useState(() => (import.meta.env.VITE_FAST_MATCHES === '1' ? window.__zoze_settings : undefined))
  useZozeSound()
  const { match, actions } = useZozeMatch(settings)
  return (
    <TableFrame>
      <ZozeTable match={match} on={actions} />
      <LeaveConfirmation isMatchRunning={match.phase !== 'MATCH_OVER'} lobby="/zoze/lobby" />
    </TableFrame>
  )
}
