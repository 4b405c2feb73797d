import { useEffect } from 'react'
import { useSearchParams } from 'react-router'
import { PageLoader } from './PageLoader'
import { PageNotBuilt } from './pages/PageNotBuilt'

const loadGamePage = () => import('../table/pages/GamePage').then((m) => m.GamePage)

/** The table's own code and pictures come first. */
const AFTER_TABLE_MS = 5000

/** The table's code is on its way before the router draws this place. */
export async function loadGameRoute() {
  if (!placeIn(new URLSearchParams(window.location.search))) loadGamePage().catch(() => {})
  return GameRoute
}

/** `/game` is a match on the device, or a place at a table on the game server when the address names its room. */
export function GameRoute() {
  const [query] = useSearchParams()
  const place = placeIn(query)
  const isLocal = !place
  useEffect(() => {
    if (!isLocal) return
    // A match on the device ends well without a connection, too.
    const timer = setTimeout(() => import('../table/pages/MatchSummaryPage').catch(() => {}), AFTER_TABLE_MS)
    return () => clearTimeout(timer)
  }, [isLocal])
  return place ? <RoomPlace {...place} /> : <PageLoader load={loadGamePage} />
}

export interface RoomPlaceProps {
  roomId: string
  isSpectator: boolean
}

export function placeIn(query: URLSearchParams): RoomPlaceProps | null {
  const roomId = query.get('room')?.trim()
  return roomId ? { roomId, isSpectator: ['1', 'true'].includes(query.get('spectator') ?? '') } : null
}

/** The page of a table on the game server takes this place, with these properties. */
function RoomPlace(_: RoomPlaceProps) {
  return <PageNotBuilt name="Private table" />
}
