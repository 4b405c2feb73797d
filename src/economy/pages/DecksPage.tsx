import { useState } from 'react'
import { useSearchParams } from 'react-router'
import { PremiumPageShell } from '../../shell/chrome/PremiumPageShell'
import { Chip } from '../../shell/controls/Card'
import { useToast } from '../../shell/controls/Toast'
import { currentProduct, PRODUCTS } from '../../shell/product/product'
import { formatLocalCount } from '../../shell/texts/numberTexts'
import type { DeckTheme } from '../catalogues/deckCatalogue'
import { DeckAction } from '../decks/DeckAction'
import { DeckCard } from '../decks/DeckCard'
import { useDeckLibrary } from '../decks/useDeckLibrary'
import { CoinChip } from '../wallet/CoinChip'
import './DecksPage.css'

const RARITY_TONES = { starter: 'good', premium: 'gold', legendary: undefined } as const

/** Page with all decks (themes of the table and its cards), where players buy and equip them. */
export function DecksPage() {
  const product = currentProduct()
  const [query] = useSearchParams()
  const comesFrom29 = query.get('from') === 'kestani29'
  const { decks, activeId, ownedIds, balance, equip, unlock } = useDeckLibrary()
  const [toast, showToast] = useToast('decks-toast', 2400)
  const [pendingDeckId, setPendingDeckId] = useState<string | null>(null)

  function equipDeck({ id, name }: DeckTheme) {
    if (equip(id)) showToast(`Equipped — ${name}`)
  }

  async function unlockDeck(deck: DeckTheme) {
    if (balance !== null && balance < deck.unlockCoins)
      return showToast(`You have ${formatLocalCount(balance)} · Need ${formatLocalCount(deck.unlockCoins)}`, 'danger')
    setPendingDeckId(deck.id)
    const purchase = await unlock(deck)
    setPendingDeckId(null)
    if (purchase.ok) showToast(`Unlocked — ${deck.name}`)
    else showToast(purchase.message, 'danger')
  }

  return (
    <PremiumPageShell
      title="Premium Decks"
      subtitle="Cosmetic library"
      backTo={comesFrom29 ? PRODUCTS.kestani29.routes.decks : product.routes.lobby}
      backLabel={comesFrom29 ? 'Kestani 29' : 'Lobby'}
      backTestId="decks-back-to-lobby"
      actions={<CoinChip coins={balance} testId="decks-coin-balance" />}
      testId="decks-page"
    >
      <p className="decks-intro">
        Pick a card-table theme to equip across Quick Play and Private Play. Locked gameplay rules, scoring, and
        hidden-info safety are entirely unaffected — your choice is cosmetic.
      </p>
      <ul className="deck-grid" data-testid="decks-grid">
        {decks.map((deck) => (
          <DeckCard
            key={deck.id}
            deck={deck}
            initial={product.name.charAt(0)}
            isOwned={ownedIds.has(deck.id)}
            isEquipped={deck.id === activeId}
            badge={
              deck.id === activeId && (
                <Chip className="deck-card-equipped" tone="gold" data-testid={`deck-equipped-${deck.id}`}>
                  Equipped
                </Chip>
              )
            }
            besideName={
              <Chip
                className="deck-rarity"
                tone={RARITY_TONES[deck.rarity]}
                data-rarity={deck.rarity}
                data-testid={`deck-rarity-${deck.id}`}
              >
                {deck.rarity.toUpperCase()}
              </Chip>
            }
          >
            <DeckAction
              deck={deck}
              isOwned={ownedIds.has(deck.id)}
              isEquipped={deck.id === activeId}
              canAfford={balance === null || balance >= deck.unlockCoins}
              isBusy={pendingDeckId === deck.id}
              onEquip={() => equipDeck(deck)}
              onUnlock={() => unlockDeck(deck)}
            />
          </DeckCard>
        ))}
      </ul>
      {toast}
    </PremiumPageShell>
  )
}
