import { getCardBackVisual } from '../../cardart/cardBackCatalogue'
import { type CosmeticCategory, findCosmetic } from '../catalogues/cosmetics'
import { CosmeticPicture } from '../cosmetics/CosmeticPicture'
import type { BattlePassReward } from '../progression/seasonPass'
import { CoinIcon } from '../wallet/CoinIcon'

/** Returns the category of a reward. The only reward that is not in the catalogue is the card back of the last tier. */
export const rewardCategoryOf = (cosmeticId: string): CosmeticCategory =>
  findCosmetic(cosmeticId)?.category ?? 'card_back'

export const cosmeticName = (cosmeticId: string): string =>
  findCosmetic(cosmeticId)?.title ?? getCardBackVisual(cosmeticId).name

/** Preview of a tier's reward. */
export function PassRewardPicture({ reward }: { reward: BattlePassReward }) {
  switch (reward.kind) {
    case 'coins':
      return <CoinIcon />
    case 'xp':
      return '✺'
    case 'title_flair':
      return '♛'
    case 'cosmetic':
      return <CosmeticPicture id={reward.cosmeticId} category={rewardCategoryOf(reward.cosmeticId)} />
  }
}
