import { useLocation } from 'react-router'
import { PendingLevelUpOverlay } from '../../economy/levelUp/PendingLevelUpOverlay'
import { LazyMissedMatches } from '../../online/missedMatch/LazyMissedMatches'
import { PRODUCTS } from '../../shell/product/product'

const { home, play, signIn, phoneSignIn, guestPlay, onboarding, tutorial, ...uninterruptedRoutes } =
  PRODUCTS.velmora304.routes
const UNINTERRUPTED_PAGES: readonly string[] = Object.values(uninterruptedRoutes)

/**
 * Shows match results and level-ups that the player has not seen yet. It waits for a page where this does not interrupt
 * the player.
 */
export function MissedMatchResults() {
  const { pathname, search } = useLocation()
  const isJoiningTable = new URLSearchParams(search).has('join')
  if (!UNINTERRUPTED_PAGES.includes(pathname) || isJoiningTable) return null
  return (
    <>
      <LazyMissedMatches />
      <PendingLevelUpOverlay />
    </>
  )
}
