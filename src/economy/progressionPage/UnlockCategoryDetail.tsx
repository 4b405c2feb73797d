import { Button, ButtonLink } from '../../shell/controls/Button'
import { Chip } from '../../shell/controls/Card'
import { Tile, TileGrid } from '../../shell/controls/TileGrid'
import { Link } from '../../shell/history/Link'
import { currentProduct } from '../../shell/product/product'
import { formatCount } from '../../shell/texts/numberTexts'
import { CardBackCollection } from '../cardBacks/CardBackCollection'
import type { CosmeticCategory, CosmeticItem } from '../catalogues/cosmetics'
import { DECK_CATALOG, DEFAULT_DECK_ID } from '../catalogues/deckCatalogue'
import { CosmeticPicture } from '../cosmetics/CosmeticPicture'
import { useActiveDeck } from '../decks/useActiveDeck'
import { TransactionButton } from '../player/TransactionButton'
import { isCosmeticOwned } from '../progression/cosmeticOwnership'
import { COSMETIC_FIELDS, type ProgressionState } from '../progression/progressionState'
import { cosmeticCategoryCounts, cosmeticCostText, UNLOCK_CATEGORIES, visibleItems } from './unlockCategories'

type ItemProps = { state: ProgressionState; onUnlock: (id: string) => void; onSelect: (id: string) => void }

type UnlockCategoryDetailProps = ItemProps & { category: CosmeticCategory; onBack: () => void }

/** Items of one category, which players preview, unlock and equip. */
export function UnlockCategoryDetail({ category, onBack, ...item }: UnlockCategoryDetailProps) {
  const label = UNLOCK_CATEGORIES.find(({ id }) => id === category)?.label
  const categoryItems = visibleItems(item.state, category)
  const seasonItemCount = cosmeticCategoryCounts(item.state, category).total - categoryItems.length
  return (
    <div className="unlock-detail" data-category={category} data-testid={`progression-unlocks-detail-${category}`}>
      <header>
        <Button size="small" aria-label="Back to categories" data-testid="progression-unlocks-back" onClick={onBack}>
          ‹ {label}
        </Button>
        {category === 'table_skin' && <DeckCoversSkinNote />}
      </header>
      {category === 'card_back' ? (
        <CardBackCollection compact />
      ) : (
        <TileGrid as="ul" className="cosmetic-grid">
          {categoryItems.map((entry) => (
            <CosmeticItemCard key={entry.id} item={entry} {...item} />
          ))}
        </TileGrid>
      )}
      {seasonItemCount > 0 && (
        <p className="progression-note" data-testid="progression-unlocks-season">
          {seasonItemCount} more in the{' '}
          <Link className="v-link" to={currentProduct().routes.seasonPass}>
            Season Pass
          </Link>
        </p>
      )}
    </div>
  )
}

/** Tells the player that an equipped deck replaces the table skin, so that a newly bought skin is not visible. */
function DeckCoversSkinNote() {
  const [deckId] = useActiveDeck()
  if (deckId === DEFAULT_DECK_ID) return null
  const nameOf = (id: string) => DECK_CATALOG.find((deck) => deck.id === id)?.name
  return (
    <p className="v-note unlock-hint" data-testid="progression-skin-hint">
      <span>
        Your deck {nameOf(deckId)} covers the skin. With {nameOf(DEFAULT_DECK_ID)} it shows.
      </span>
      <ButtonLink size="small" to={currentProduct().routes.decks}>
        Decks
      </ButtonLink>
    </p>
  )
}

function CosmeticItemCard({ state, item, onUnlock, onSelect }: ItemProps & { item: CosmeticItem }) {
  const { id, category, title, unlockCost } = item
  const isOwned = isCosmeticOwned(state, item)
  const isSelected = state[COSMETIC_FIELDS[category].selected] === id
  const canAfford = state.velmoraCoins >= unlockCost

  function renderControl() {
    if (isSelected)
      return (
        <Chip className="progression-pill" data-kind="selected">
          Selected
        </Chip>
      )
    if (isOwned)
      return (
        <Button
          size="small"
          tone="green"
          aria-label={`Use: ${title}`}
          data-testid={`progression-cosmetic-select-${id}`}
          onClick={() => onSelect(id)}
        >
          Use
        </Button>
      )
    if (canAfford)
      return (
        <TransactionButton
          size="small"
          tone="gold"
          aria-label={`Unlock ${title} for ${formatCount(unlockCost)} coins`}
          data-testid={`progression-cosmetic-unlock-${id}`}
          onClick={() => onUnlock(id)}
        >
          Unlock
        </TransactionButton>
      )
    return (
      <Chip className="progression-pill" tone="gold">
        Insufficient coins
      </Chip>
    )
  }

  return (
    <Tile
      as="li"
      className="cosmetic-card"
      data-testid={`progression-cosmetic-${id}`}
      data-locked={!isOwned && !canAfford}
      data-selected={isSelected}
    >
      <CosmeticPicture id={id} category={category} />
      <strong className="v-heading">{title}</strong>
      <span>{cosmeticCostText(item, formatCount(unlockCost))}</span>
      {renderControl()}
    </Tile>
  )
}
