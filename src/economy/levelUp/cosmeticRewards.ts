import { type CosmeticCategory, findCosmetic } from '../catalogues/cosmetics'

const CATEGORY_EMOJI: Readonly<Record<CosmeticCategory, string>> = {
  card_back: '🂠',
  table_skin: '🟢',
  avatar: '🧙',
  profile_frame: '🖼',
}

export const cosmeticRewardTitle = (id: string): string => findCosmetic(id)?.title ?? id

export function cosmeticRewardIcon(id: string): string {
  const category = findCosmetic(id)?.category
  return category ? CATEGORY_EMOJI[category] : '🎁'
}
