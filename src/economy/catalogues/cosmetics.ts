/**
 * Holds the cosmetic items with their prices and finds them by id. The list is built once, when
 * the module loads, and the index is then made from it, so both share the same frozen objects. The
 * rows can call `item` above its definition because function declarations are hoisted; a `const`
 * arrow function in its place would throw at load.
 */
export type CosmeticCategory = 'table_skin' | 'card_back' | 'avatar' | 'profile_frame'

export type CosmeticItem = {
  /**
   * Links the item to its picture: `avatar_royal` and `frame_gold`, for example, are also keys in
   * `avatarsAndFrames.ts`. Changing an id in one place breaks that link.
   */
  readonly id: string
  readonly category: CosmeticCategory
  /**
   * For a card back in `cardBackCatalog`, the title has to equal the name there, which
   * `catalogues.test.ts` checks.
   */
  readonly title: string
  /** Price in coins; 0 for free items and season rewards. */
  readonly unlockCost: number
  /** True if every new player owns the item. */
  readonly defaultOwned: boolean
}

/** All items in display order. Rewards of the season pass come last, sorted by track and tier. */
export const COSMETICS_CATALOG: readonly CosmeticItem[] = Object.freeze([
  item('skin_classic_felt', 'table_skin', 'Classic Felt Skin', 0, true),
  item('skin_royal_green', 'table_skin', 'Royal Green Skin', 2500),
  item('skin_kandy_gold', 'table_skin', 'Vienna Gold Skin', 5000),
  item('skin_colombo_night', 'table_skin', 'Monaco Night Skin', 7500),
  item('skin_sapphire', 'table_skin', 'Sapphire Skin', 15000),
  item('back_classic', 'card_back', 'Midnight Sapphire', 0, true),
  item('back_emerald', 'card_back', 'Emerald Royale', 0, true),
  item('back_onyx_platinum', 'card_back', 'Onyx Platinum', 0, true),
  item('back_crimson_lacquer', 'card_back', 'Crimson Lacquer', 1500),
  item('back_royal', 'card_back', 'Ruby Imperial', 2000),
  item('back_kolam', 'card_back', 'Kolam Heritage', 3500),
  item('back_gold_trim', 'card_back', 'Cognac Damascene', 4000),
  item('back_royal_tiger', 'card_back', 'Royal Tiger', 6000),
  item('back_night', 'card_back', 'Obsidian Holographic', 8000),
  item('avatar_guest', 'avatar', 'Guest Avatar', 0, true),
  item('avatar_royal', 'avatar', 'Royal Player', 1500),
  item('avatar_master', 'avatar', 'Master Player', 3500),
  item('avatar_legend', 'avatar', 'Legend Player', 10000),
  item('frame_classic', 'profile_frame', 'Classic Frame', 0, true),
  item('frame_gold', 'profile_frame', 'Gold Frame', 2500),
  item('frame_royal', 'profile_frame', 'Royal Frame', 5000),
  item('frame_legend', 'profile_frame', 'Legend Frame', 12500),
  item('bp_s1_free_skin_10', 'card_back', 'Season 1 · Onyx Pass', 0),
  item('bp_s1_free_skin_20', 'card_back', 'Season 1 · Verdant Pass', 0),
  item('bp_s1_free_skin_30', 'card_back', 'Season 1 · Sapphire Pass', 0),
  item('bp_s1_free_skin_40', 'card_back', 'Season 1 · Crimson Pass', 0),
  item('bp_s1_premium_skin_5', 'card_back', 'Season 1 · Royal Foil', 0),
  item('bp_s1_premium_skin_10', 'table_skin', 'Season 1 · Royal Felt', 0),
  item('bp_s1_premium_skin_15', 'card_back', 'Season 1 · Imperial Trim', 0),
  item('bp_s1_premium_skin_20', 'profile_frame', 'Season 1 · Imperial Frame', 0),
  item('bp_s1_premium_skin_25', 'card_back', 'Season 1 · Heritage Damascene', 0),
  item('bp_s1_premium_skin_30', 'table_skin', 'Season 1 · Heritage Felt', 0),
  item('bp_s1_premium_skin_35', 'avatar', 'Season 1 · Premium Avatar', 0),
  item('bp_s1_premium_skin_40', 'profile_frame', 'Season 1 · Heritage Frame', 0),
  item('bp_s1_premium_skin_45', 'card_back', 'Season 1 · Aurum Holographic', 0),
])

/**
 * With a duplicate id, the map would keep the later item while the list still showed both. Inside
 * the callback, `item` is the list entry, not the function below.
 */
const itemById = new Map(COSMETICS_CATALOG.map((item) => [item.id, item]))

export function findCosmetic(id: string): CosmeticItem | undefined {
  return itemById.get(id)
}

/**
 * Rows that omit the last argument are not owned at the start. That matters for season rewards:
 * their price is 0, yet `defaultOwned` is false, so a price of 0 alone does not mean that a player
 * has the item.
 */
function item(
  id: string,
  category: CosmeticCategory,
  title: string,
  unlockCost: number,
  defaultOwned = false,
): CosmeticItem {
  // Freezing the array does not freeze its entries, so each is frozen here. A shallow freeze is
  // enough, because the fields are strings, numbers and booleans.
  return Object.freeze({ id, category, title, unlockCost, defaultOwned })
}
