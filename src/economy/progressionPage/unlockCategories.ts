import { COSMETICS_CATALOG, type CosmeticCategory, type CosmeticItem } from '../catalogues/cosmetics'
import { COSMETIC_FIELDS, type ProgressionState } from '../progression/progressionState'

export const UNLOCK_CATEGORIES: readonly {
  readonly id: CosmeticCategory
  readonly label: string
  readonly icon: string
  readonly blurb: string
}[] = [
  { id: 'table_skin', label: 'Table Skins', icon: '🟢', blurb: 'Felt + accent material for your table.' },
  { id: 'card_back', label: 'Card Backs', icon: '🂠', blurb: 'Premium hand-painted card-back art.' },
  { id: 'avatar', label: 'Avatars', icon: '👑', blurb: 'Player portrait for the seat plate.' },
  { id: 'profile_frame', label: 'Profile Frames', icon: '🖼', blurb: 'Brass frame around your avatar.' },
]

export function cosmeticCategoryCounts(state: ProgressionState, category: CosmeticCategory) {
  const { owned, selected } = COSMETIC_FIELDS[category]
  const items = COSMETICS_CATALOG.filter((item) => item.category === category)
  return {
    owned: state[owned].length,
    total: items.length,
    selectedTitle: items.find((item) => item.id === state[selected])?.title,
  }
}

const isSeasonReward = (item: CosmeticItem) => item.unlockCost === 0 && !item.defaultOwned

/**
 * Returns the items of a category that the collection shows. Rewards of the season pass appear only once they are
 * earned, because they cannot be bought.
 */
export function visibleItems(state: ProgressionState, category: CosmeticCategory): readonly CosmeticItem[] {
  const ownedIds = state[COSMETIC_FIELDS[category].owned]
  return COSMETICS_CATALOG.filter(
    (item) => item.category === category && (ownedIds.includes(item.id) || !isSeasonReward(item)),
  )
}

export function cosmeticCostText(item: CosmeticItem, formatted: string): string {
  if (isSeasonReward(item)) return 'Season reward'
  return item.unlockCost === 0 ? 'Default' : `${formatted} Velmora Coins`
}
