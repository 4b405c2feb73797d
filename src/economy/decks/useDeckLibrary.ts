import { useMemo } from 'react'
import { memberId } from '../../accounts/session/whoPlays'
import { compareDecks, DECK_CATALOG, type DeckTheme } from '../catalogues/deckCatalogue'
import { useOwnershipSync } from '../cosmetics/useOwnershipSync'
import { closedShop } from '../wallet/closedShop'
import { usePlayerWallet } from '../wallet/usePlayerWallet'
import { buyDeck } from './buyDeck'
import { getMyDecks, unlockDeck } from './deckService'
import { unlockDeck as keepDeck } from './deckStore'
import { useActiveDeck } from './useActiveDeck'
import { useOwnedDecks } from './useOwnedDecks'

export type DeckOutcome = { readonly ok: true } | { readonly ok: false; readonly message: string }

/**
 * All decks with their state, and the balance that pays for them. Decks of an account are available on every device.
 */
export function useDeckLibrary() {
  const wallet = usePlayerWallet()
  const { who, balance } = wallet
  const [activeId, equip] = useActiveDeck()
  const [ownedIds] = useOwnedDecks()
  const decks = useMemo(() => [...DECK_CATALOG].sort(compareDecks), [])

  const syncOwned = useOwnershipSync(memberId(who), async (_, isCurrent) => {
    const bought = await getMyDecks()
    if (isCurrent()) bought.forEach(keepDeck)
  })

  async function unlock(deck: DeckTheme): Promise<DeckOutcome> {
    const closed = closedShop(wallet)
    if (closed) return closed
    if (who.kind === 'guest') {
      const bought = buyDeck(deck.id)
      if (!bought.ok) return { ok: false, message: 'Could not unlock — please try again.' }
    } else {
      const sold = await unlockDeck(deck.id, deck.unlockCoins)
      if (!sold.ok) {
        // Another page may have spent the coins, or this purchase was made and its response lost.
        syncOwned()
        wallet.retry()
        return sold
      }
      wallet.applyServerWallet({ coins: sold.coins })
      keepDeck(deck.id)
    }
    equip(deck.id)
    return { ok: true }
  }

  return { decks, activeId, ownedIds, balance, equip, unlock }
}
