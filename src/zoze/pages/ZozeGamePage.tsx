import { useState } from 'react'
import { TableFrame } from '../../table/frame/TableFrame'
import { useZozeTitle } from '../brand/useZozeTitle'
import { useZozeMatch } from '../match/useZozeMatch'
import { useZozeSound } from '../match/useZozeSound'
import type { ZozeSettings } from '../match/zozeGame'
import { ZozeTable } from '../table/ZozeTable'

declare global {
  interface Window {
    /** Browser tests let a match run faster, or begin near its end; only their own builds hear of it. */
    __zoze_settings?: Partial<ZozeSettings>
  }
}

/** A match of Zoze on this device against three computer players. */
export function ZozeGamePage() {
  const [settings] = useState(() => (import.meta.env.VITE_FAST_MATCHES === '1' ? window.__zoze_settings : undefined))
  useZozeTitle()
  useZozeSound()
  const { match, actions } = useZozeMatch(settings)
  return (
    <TableFrame>
      <ZozeTable match={match} on={actions} />
    </TableFrame>
  )
}
