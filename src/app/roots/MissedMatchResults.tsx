import { PendingLevelUpOverlay } from '../../economy/levelUp/PendingLevelUpOverlay'
import { MissedMatches } from '../../online/missedMatch/MissedMatches'
import { currentProduct } from '../../shell/product/product'
import { useIsCalmPage } from './useIsCalmPage'

/**
 * Shows match results of 304 and level-ups of both games that the player has not seen yet. It waits for a page where
 * this does not interrupt the player.
 */
export function MissedMatchResults() {
  const product = currentProduct()
  const isCalmPage = useIsCalmPage(product)
  if (!isCalmPage) return null
  return (
    <>
      {product.id === 'velmora304' && <MissedMatches />}
      <PendingLevelUpOverlay />
    </>
  )
}
