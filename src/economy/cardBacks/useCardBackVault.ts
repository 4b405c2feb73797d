import { useEffect, useRef } from 'react'
import { memberId } from '../../accounts/session/whoPlays'
import { cardBackCatalog, compareCardBacks } from '../../cardart/cardBackCatalogue'
import { SEASON_CARD_BACKS } from '../../cardart/seasonCardBacks'
import { useActiveCardBackId } from '../../cardart/useActiveCardBackId'
import { useOwnedCardBackIds } from '../../cardart/useOwnedCardBackIds'
import { closedShop } from '../wallet/closedShop'
import { usePlayerWallet } from '../wallet/usePlayerWallet'
import {
  buyCardBack,
  buyCardBackAsGuest,
  type CardBackOutcome,
  takeOverListing,
  tellChoice,
  wearCardBack,
} from './cardBackActions'
import { getMyCardBacks } from './cardBackService'
import { cardBackTileState } from './cardBackTiles'

const sold = [...cardBackCatalog].sort(compareCardBacks)

/** All card backs as the player stands to them, with the coins that pay for them. */
export function useCardBackVault() {
  const wallet = usePlayerWallet()
  const { who, balance } = wallet
  const userId = memberId(who)
  const [activeId] = useActiveCardBackId()
  const [ownedIds] = useOwnedCardBackIds()
  const deeds = useRef(0)

  useEffect(() => {
    if (!userId) return
    let isWanted = true
    const deedsBefore = deeds.current
    const asking = tellChoice().then(() => getMyCardBacks())
    void asking.then((listing) => {
      // What the player has done meanwhile is newer than the list.
      if (isWanted && listing.ok && deeds.current === deedsBefore) takeOverListing(userId, listing)
    })
    return () => {
      isWanted = false
    }
  }, [userId])

  async function unlock(backId: string, price: number): Promise<CardBackOutcome> {
    const closed = closedShop(wallet)
    if (closed) return closed
    if (who.kind !== 'member') return buyCardBackAsGuest(backId)
    deeds.current++
    const outcome = await buyCardBack(who.userId, backId, price)
    // Without an answer the coins may be gone already, and the next try must not fail for want of them.
    if (outcome.ok) wallet.retry()
    return outcome
  }

  function equip(backId: string): Promise<CardBackOutcome> {
    deeds.current++
    return wearCardBack(backId)
  }

  const earned = SEASON_CARD_BACKS.filter((back) => ownedIds.has(back.id))
  return {
    tiles: [...sold, ...earned].map((visual) => cardBackTileState(visual, ownedIds, activeId, balance)),
    balance,
    isGuest: who.kind === 'guest',
    unlock,
    equip,
  }
}
