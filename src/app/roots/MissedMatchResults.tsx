import { PendingLevelUpOverlay } from '../../economy/levelUp/PendingLevelUpOverlay'
import { MissedMatches } from '../../online/missedMatch/MissedMatches'
import { PRODUCTS } from '../../shell/product/product'
import { useIsCalmPage } from './useIsCalmPage'

/**
 * Shows match results and level-ups that the player has not seen yet. It waits for a page where this does not interrupt
 * the player.
 */
export function MissedMatchResults() {
  const isCalmPage = useIsCalmPage(PRODUCTS.velmora304)
  if (!isCalmPage) return null
  return (
    <>
      <MissedMatches />
      <PendingLevelUpOverlay />
    </>
  )
}
