import { useRef } from 'react'
import { signedInUserId } from '../../accounts/session/playerIdentity'
import { cardBackCatalog, compareCardBacks } from '../../cardart/cardBackCatalogue'
import { SEASON_CARD_BACKS } from '../../cardart/seasonCardBacks'
import { useActiveCardBackId } from '../../cardart/useActiveCardBackId'
import { useOwnedCardBackIds } from '../../cardart/useOwnedCardBackIds'
import { useOwnershipSync } from '../cosmetics/useOwnershipSync'
import { shopClosedReason } from '../wallet/shopClosedReason'
import { usePlayerWallet } from '../wallet/usePlayerWallet'
import {
  applyAccountCardBacks,
  buyCardBack,
  buyCardBackAsGuest,
  type CardBackActionResult,
  chooseCardBack,
  syncEquippedCardBack,
} from './cardBackActions'
import { getMyCardBacks } from './cardBackService'
import { cardBackTileState } from './cardBackTiles'

const sortedCardBacks = [...cardBackCatalog].sort(compareCardBacks)

/** Returns all card backs with their state, the balance that pays for them, and functions to buy and equip them. */
export function useCardBackVault() {
  const wallet = usePlayerWallet()
  const { identity, balance } = wallet
  const userId = signedInUserId(identity)
  const [activeId] = useActiveCardBackId()
  const [ownedIds] = useOwnedCardBackIds()
  const actionCount = useRef(0)

  const syncOwned = useOwnershipSync(userId, async (userId, isCurrent) => {
    const actionCountBefore = actionCount.current
    await syncEquippedCardBack()
    const listing = await getMyCardBacks()
    // Ignores the response if the player has bought or equipped a card back since the request was sent.
    if (isCurrent() && listing.ok && actionCount.current === actionCountBefore) applyAccountCardBacks(userId, listing)
  })

  async function unlock(backId: string, price: number): Promise<CardBackActionResult> {
    const closedError = shopClosedReason(wallet)
    if (closedError) return closedError
    if (identity.kind !== 'member') return buyCardBackAsGuest(backId)
    actionCount.current++
    const outcome = await buyCardBack(identity.userId, backId, price)
    if (outcome.ok) wallet.retry()
    // Reloads the owned card backs, because the purchase may have succeeded although its response was lost.
    else syncOwned()
    return outcome
  }

  function equip(backId: string): Promise<CardBackActionResult> {
    actionCount.current++
    return chooseCardBack(backId)
  }

  const seasonCardBacks = SEASON_CARD_BACKS.filter((cardBack) => ownedIds.has(cardBack.id))
  return {
    tiles: [...sortedCardBacks, ...seasonCardBacks].map((visual) =>
      cardBackTileState(visual, ownedIds, activeId, balance),
    ),
    balance,
    isGuest: identity.kind === 'guest',
    unlock,
    equip,
  }
}
