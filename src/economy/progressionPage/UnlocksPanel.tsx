import { getCardBackVisual } from '../../cardart/cardBackCatalogue'
import { useActiveCardBackId } from '../../cardart/useActiveCardBackId'
import { useOwnedCardBackIds } from '../../cardart/useOwnedCardBackIds'
import { TileGrid } from '../../shell/controls/TileGrid'
import { type CosmeticCategory, findCosmetic } from '../catalogues/cosmetics'
import { CosmeticPicture } from '../cosmetics/CosmeticPicture'
import { COSMETIC_FIELDS, type ProgressionState } from '../progression/progressionState'
import type { useLocalProgression } from '../progression/useLocalProgression'
import { UnlockCategoryDetail } from './UnlockCategoryDetail'
import { cosmeticCategoryCounts, UNLOCK_CATEGORIES } from './unlockCategories'
import './UnlocksPanel.css'

type UnlocksPanelProps = {
  progression: ReturnType<typeof useLocalProgression>
  category: CosmeticCategory | null
  onOpen: (category: CosmeticCategory) => void
  onClose: () => void
}

/** The collection of cosmetic items, by category. */
export const UnlocksPanel = ({ progression, category, onOpen, onClose }: UnlocksPanelProps) => (
  <section className="progression-panel" aria-label="Item Collection" data-testid="progression-store-card">
    <h3 className="v-unseen">Item Collection</h3>
    {category ? (
      <UnlockCategoryDetail
        state={progression.state}
        category={category}
        onBack={onClose}
        onUnlock={progression.unlockItem}
        onSelect={progression.selectItem}
      />
    ) : (
      <UnlockCategoryHub state={progression.state} onSelectCategory={onOpen} />
    )}
    <p className="progression-note" data-testid="progression-unlocks-trust">
      Cosmetics only — card backs, table styles, profile frames, titles, and player identity. They do not change card
      strength, bidding, trump, scoring, match points, or bot behaviour. No gameplay advantage. No cash value.
    </p>
  </section>
)

type HubProps = { state: ProgressionState; onSelectCategory: (category: CosmeticCategory) => void }

function UnlockCategoryHub({ state, onSelectCategory }: HubProps) {
  const equippedCardBack = useEquippedCardBack()
  return (
    <TileGrid className="unlock-hub" data-testid="progression-unlocks-hub">
      {UNLOCK_CATEGORIES.map(({ id, label, icon, blurb }) => {
        const counts = cosmeticCategoryCounts(state, id)
        // Card backs bought on another device are missing in the progression record, so they are counted from the card
        // back store.
        const { owned, selectedId, selectedTitle } =
          id === 'card_back' ? equippedCardBack : { ...counts, selectedId: state[COSMETIC_FIELDS[id].selected] }
        const equippedText = selectedTitle ? `, equipped ${selectedTitle}` : ''
        return (
          <button
            key={id}
            type="button"
            className="v-card v-tile"
            data-lifts
            aria-label={`${label} — ${owned} of ${counts.total} unlocked${equippedText}`}
            data-testid={`progression-cat-${id}`}
            onClick={() => onSelectCategory(id)}
          >
            <CosmeticPicture id={selectedId} category={id} />
            <span className="v-note unlock-words">
              <h4 className="v-heading">
                <span aria-hidden="true">{icon}</span> {label}
              </h4>
              <span>{blurb}</span>
              <span className="unlock-standing">
                <b>
                  {owned} / {counts.total}
                </b>
                {selectedTitle && (
                  <span className="v-line" title={selectedTitle}>
                    {selectedTitle}
                  </span>
                )}
              </span>
            </span>
          </button>
        )
      })}
    </TileGrid>
  )
}

function useEquippedCardBack() {
  const [selectedId] = useActiveCardBackId()
  const [ownedIds] = useOwnedCardBackIds()
  const ownedCount = [...ownedIds].filter((id) => findCosmetic(id)).length
  return { owned: ownedCount, selectedId, selectedTitle: getCardBackVisual(selectedId).name }
}
