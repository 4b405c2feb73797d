import { useEffect } from 'react'
import { useSearchParams } from 'react-router'
import { loadGamePage } from './loadGamePage'
import { PageLoader } from './PageLoader'
import { PageNotBuilt } from './pages/PageNotBuilt'
import { placeIn, type RoomPlaceProps } from './roomPlace'

/** The table's own code and pictures come first. */
const AFTER_TABLE_MS = 5000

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

/** The page of a table on the game server takes this place, with these properties. */
function RoomPlace(_: RoomPlaceProps) {
  return <PageNotBuilt name="Private table" />
}
