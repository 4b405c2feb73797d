import { DECK_CATALOG, type DeckTheme } from '../../economy/catalogues/deckCatalogue'
import { DeckCard } from '../../economy/decks/DeckCard'
import { useDeckLibrary } from '../../economy/decks/useDeckLibrary'
import { Bn } from '../../game29/brand/Bn'
import { KestaniHubFrame } from '../../game29/frame/KestaniHubFrame'
import { Banner } from '../../shell/controls/Banner'
import { ButtonLink } from '../../shell/controls/Button'
import { Chip } from '../../shell/controls/Card'
import { HeroHead } from '../../shell/controls/HeroHead'
import { useToast } from '../../shell/controls/Toast'
import { isKestaniHost } from '../../shell/product/isKestaniContext'
import { PRODUCTS } from '../../shell/product/product'
import { formatLocalCount } from '../../shell/texts/numberTexts'
import { BackToLobby } from '../frame/BackToLobby'
import { toKestaniDescription } from '../trophies/toKestaniDescription'
import './KestaniDecksPage.css'

/** Table themes with descriptions for Kestani 29. */
const DECKS = DECK_CATALOG.map((deck) => ({ ...deck, tagline: toKestaniDescription(deck.tagline) }))

/**
 * The table themes that both products share. A click on an owned theme equips it. The browser stores this choice
 * separately for each domain, so it does not apply to a product on another domain.
 */
export function KestaniDecksPage() {
  const { activeId, ownedIds, equip } = useDeckLibrary()
  const [toast, showToast] = useToast('kestani29-decks-toast', 2400)
  const statusChipOf = ({ id, unlockCoins }: DeckTheme) => {
    if (id === activeId) return <Chip tone="gold">Equipped</Chip>
    if (ownedIds.has(id)) return <Chip tone="good">Owned</Chip>
    return <Chip>{unlockCoins > 0 ? `⊛ ${formatLocalCount(unlockCoins)}` : 'Locked'}</Chip>
  }
  return (
    <KestaniHubFrame page="decks">
      <div className="k29-flow" data-testid="kestani29-dk-root">
        <HeroHead
          eyebrow="Cosmetic library"
          title="Premium Decks"
          subtitle={<Bn>কেস্তানি ২৯ · টেবিল থিম</Bn>}
          aside={`${DECKS.length} premium table themes · ${ownedIds.size} unlocked · One platform-wide library. Equip a deck here and it shows up on every ${isKestaniHost() ? 'Kestani 29' : 'Orvelle Games'} table.`}
        />
        <Banner>Full Library</Banner>
        <ul className="deck-grid" data-testid="kestani29-dk-grid">
          {DECKS.map((deck) => (
            <DeckCard
              key={deck.id}
              deck={deck}
              initial={<Bn>কে</Bn>}
              isOwned={ownedIds.has(deck.id)}
              isEquipped={deck.id === activeId}
              badge={<span className="k29-dk-mark">{statusChipOf(deck)}</span>}
              testId={`dk-card-${deck.id}`}
              onPress={
                ownedIds.has(deck.id)
                  ? () => {
                      if (!equip(deck.id)) showToast('This device could not store your choice.', 'danger')
                    }
                  : undefined
              }
            />
          ))}
        </ul>
        <p className="k29-notice" data-testid="kestani29-dk-notice">
          <b>Cosmetic only — every theme keeps Kestani 29's locked rules intact.</b> Equip a different deck to change
          the felt + card-back palette only; scoring, bidding, trump, and hidden-info safety are unchanged.
        </p>
        <nav className="v-ways" aria-label="Ways on">
          <ButtonLink to={`${PRODUCTS.velmora304.routes.decks}?from=kestani29`}>Unlock decks</ButtonLink>
          <BackToLobby code="dk" />
        </nav>
      </div>
      {toast}
    </KestaniHubFrame>
  )
}
