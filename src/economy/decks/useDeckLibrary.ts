import { useMemo } from 'react'
import { isSamePlayer, signedInUserId } from '../../accounts/session/playerIdentity'
import { compareDecks, DECK_CATALOG, type DeckTheme } from '../catalogues/deckCatalogue'
import { OTHER_PLAYER_ERROR } from '../cosmetics/shopErrors'
import { useOwnershipSync } from '../cosmetics/useOwnershipSync'
import { shopClosedReason } from '../wallet/shopClosedReason'
import { usePlayerWallet } from '../wallet/usePlayerWallet'
import { buyDeck } from './buyDeck'
import { getMyDecks, unlockDeck } from './deckService'
import { unlockDeck as keepDeck } from './deckStore'
import { useActiveDeck } from './useActiveDeck'
import { useOwnedDecks } from './useOwnedDecks'

export type DeckActionResult = { readonly ok: true } | { readonly ok: false; readonly message: string }

/**
 * All decks with their state, and the balance that pays for them. Decks of an account are available on every device.
 */
export function useDeckLibrary() {
  const wallet = usePlayerWallet()
  const { identity, balance } = wallet
  const [activeId, equip] = useActiveDeck()
  const [ownedIds] = useOwnedDecks()
  const decks = useMemo(() => [...DECK_CATALOG].sort(compareDecks), [])

  const syncOwned = useOwnershipSync(signedInUserId(identity), async (_, isCurrent) => {
    const purchasedIds = await getMyDecks()
    if (isCurrent()) purchasedIds.forEach(keepDeck)
  })

  async function unlock(deck: DeckTheme): Promise<DeckActionResult> {
    const closedError = shopClosedReason(wallet)
    if (closedError) return closedError
    if (identity.kind === 'guest') {
      const purchasedIds = buyDeck(deck.id)
      if (!purchasedIds.ok) return { ok: false, message: 'Could not unlock — please try again.' }
    } else {
      const result = await unlockDeck(deck.id, deck.unlockCoins)
      if (result.ok) wallet.applyServerWallet({ coins: result.coins })
      else {
        // The coins may have been spent in another tab, or the purchase may have succeeded although its response was
        // lost.
        wallet.retry()
        if (!(await getMyDecks()).includes(deck.id)) {
          syncOwned()
          return result
        }
      }
      if (!isSamePlayer(signedInUserId(identity))) return OTHER_PLAYER_ERROR
      keepDeck(deck.id)
    }
    equip(deck.id)
    return { ok: true }
  }

  return { decks, activeId, ownedIds, balance, equip, unlock }
}
