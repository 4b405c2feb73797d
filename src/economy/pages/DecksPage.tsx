import { useMemo } from 'react'
import { ButtonLink } from '../../shell/controls/Button'
import { Chip } from '../../shell/controls/Card'
import { useToast } from '../../shell/controls/Toast'
import { currentProduct } from '../../shell/product/product'
import { formatLocalCount } from '../../shell/texts/numberTexts'
import { compareDecks, DECK_CATALOG, type DeckTheme } from '../catalogues/deckCatalogue'
import { buyDeck } from '../decks/buyDeck'
import { DeckAction } from '../decks/DeckAction'
import { DeckCard } from '../decks/DeckCard'
import { useActiveDeck } from '../decks/useActiveDeck'
import { useOwnedDecks } from '../decks/useOwnedDecks'
import { useSyncedProgression } from '../progression/useSyncedProgression'
import { CoinChip, devicePlace } from '../wallet/CoinChip'
import { usePlayerWallet } from '../wallet/usePlayerWallet'
import './DecksPage.css'

/** The table themes: which one lies on the table, and which ones are still to be had. */
export function DecksPage() {
  const product = currentProduct()
  const [activeId, equip] = useActiveDeck()
  const [ownedIds] = useOwnedDecks()
  const wallet = usePlayerWallet()
  const { velmoraCoins } = useSyncedProgression(wallet).state
  const [toast, say] = useToast('decks-toast', 2400)
  const decks = useMemo(() => [...DECK_CATALOG].sort(compareDecks), [])

  function equipDeck({ id, name }: DeckTheme) {
    if (equip(id)) say(`Equipped — ${name}`)
  }

  function unlockDeck({ id, name, unlockCoins }: DeckTheme) {
    const bought = buyDeck(id)
    if (bought.ok) {
      equip(id)
      say(`Unlocked — ${name}`)
    } else if (bought.reason === 'insufficient_coins')
      say(`You have ${formatLocalCount(velmoraCoins)} · Need ${formatLocalCount(unlockCoins)}`, 'danger')
    else say('Could not unlock — please try again.', 'danger')
  }

  return (
    <main className="decks-page app-shell" data-testid="decks-page">
      <header className="decks-header">
        <div>
          <p className="decks-eyebrow">Cosmetic library</p>
          <h1>Premium Decks</h1>
          <p className="decks-intro">
            Pick a card-table theme to equip across Quick Play and Private Play. Locked gameplay rules, scoring, and
            hidden-info safety are entirely unaffected — your choice is cosmetic.
          </p>
        </div>
        <div className="decks-ways">
          <CoinChip
            coins={velmoraCoins}
            place={devicePlace(wallet.isPlayerKnown && !wallet.userId)}
            testId="decks-coin-balance"
          />
          <ButtonLink size="small" to={product.routes.lobby} data-testid="decks-back-to-lobby">
            ← Lobby
          </ButtonLink>
        </div>
      </header>
      <ul className="deck-grid" data-testid="decks-grid">
        {decks.map((deck) => (
          <DeckCard
            key={deck.id}
            deck={deck}
            initial={product.name.charAt(0)}
            isOwned={ownedIds.has(deck.id)}
            isEquipped={deck.id === activeId}
            mark={
              deck.id === activeId && (
                <Chip className="deck-card-equipped" tone="gold" data-testid={`deck-equipped-${deck.id}`}>
                  Equipped
                </Chip>
              )
            }
            beside={
              <Chip className="deck-rarity" data-rarity={deck.rarity} data-testid={`deck-rarity-${deck.id}`}>
                {deck.rarity.toUpperCase()}
              </Chip>
            }
          >
            <DeckAction
              deck={deck}
              isOwned={ownedIds.has(deck.id)}
              isEquipped={deck.id === activeId}
              canAfford={velmoraCoins >= deck.unlockCoins}
              onEquip={() => equipDeck(deck)}
              onUnlock={() => unlockDeck(deck)}
            />
          </DeckCard>
        ))}
      </ul>
      {toast}
    </main>
  )
}
