import { useRef } from 'react'
import { memberId } from '../../accounts/session/whoPlays'
import { cardBackCatalog, compareCardBacks } from '../../cardart/cardBackCatalogue'
import { SEASON_CARD_BACKS } from '../../cardart/seasonCardBacks'
import { useActiveCardBackId } from '../../cardart/useActiveCardBackId'
import { useOwnedCardBackIds } from '../../cardart/useOwnedCardBackIds'
import { useOwnershipSync } from '../cosmetics/useOwnershipSync'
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

/** All card backs with their state, and the balance that pays for them. */
export function useCardBackVault() {
  const wallet = usePlayerWallet()
  const { who, balance } = wallet
  const userId = memberId(who)
  const [activeId] = useActiveCardBackId()
  const [ownedIds] = useOwnedCardBackIds()
  const actions = useRef(0)

  const syncOwned = useOwnershipSync(userId, async (userId, isCurrent) => {
    const actionsBefore = actions.current
    await tellChoice()
    const listing = await getMyCardBacks()
    // Ignores the response if the player has bought or equipped a card back since the request.
    if (isCurrent() && listing.ok && actions.current === actionsBefore) takeOverListing(userId, listing)
  })

  async function unlock(backId: string, price: number): Promise<CardBackOutcome> {
    const closed = closedShop(wallet)
    if (closed) return closed
    if (who.kind !== 'member') return buyCardBackAsGuest(backId)
    actions.current++
    const outcome = await buyCardBack(who.userId, backId, price)
    if (outcome.ok) wallet.retry()
    // The purchase may have been made and its response lost.
    else syncOwned()
    return outcome
  }

  function equip(backId: string): Promise<CardBackOutcome> {
    actions.current++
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
