import { useLocation } from 'react-router'
import { PendingLevelUpOverlay } from '../../economy/levelUp/PendingLevelUpOverlay'
import { LazyMissedMatches } from '../../online/missedMatch/LazyMissedMatches'
import { PRODUCTS } from '../../shell/product/product'
import { calmRoutes } from './calmRoutes'

const CALM_ROUTES = calmRoutes(PRODUCTS.velmora304)

/**
 * Shows match results and level-ups that the player has not seen yet. It waits for a page where this does not interrupt
 * the player.
 */
export function MissedMatchResults() {
  const { pathname, search } = useLocation()
  const isJoiningTable = new URLSearchParams(search).has('join')
  if (!CALM_ROUTES.includes(pathname) || isJoiningTable) return null
  return (
    <>
      <LazyMissedMatches />
      <PendingLevelUpOverlay />
    </>
  )
}
