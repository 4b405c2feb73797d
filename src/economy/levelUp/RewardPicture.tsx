import type { ReactNode } from 'react'
import { ClosedCard } from '../../cardart/ClosedCard'
import { isCatalogueCardBackId } from '../../cardart/cardBackCatalogue'
import { type CosmeticCategory, findCosmetic } from '../catalogues/cosmetics'
import { cosmeticRewardIcon } from './cosmeticRewards'

const CATEGORY_ICONS: Readonly<Record<CosmeticCategory, ReactNode>> = {
  card_back: (
    <>
      <rect x="9" y="4" width="22" height="32" rx="3" fill="#7c1f2c" />
      <path d="m20 12 5 8-5 8-5-8Z" />
    </>
  ),
  table_skin: (
    <>
      <ellipse cx="20" cy="20" rx="17" ry="12" fill="#5b3a12" />
      <ellipse cx="20" cy="20" rx="13" ry="8.4" fill="#1d7a52" />
      <path d="m20 15.5 3 4.5-3 4.5-3-4.5Z" />
    </>
  ),
  avatar: (
    <>
      <path d="M5 37c1-8 7-12 15-12s14 4 15 12Z" fill="#7c1f2c" />
      <circle cx="20" cy="18.5" r="7.5" fill="#e8b98c" />
      <path d="m12 13-1.5-8.5L16 8l4-6 4 6 4.5-3.5L27 13Z" fill="#f6cf6b" />
    </>
  ),
  profile_frame: (
    <>
      <rect x="4" y="4" width="32" height="32" rx="6" fill="#a8741f" />
      <rect x="9" y="9" width="22" height="22" rx="3" fill="#0d2a20" />
      <circle cx="20" cy="17" r="4" fill="#f6cf6b" />
      <path d="M12.5 30c.5-5 3.5-7 7.5-7s7 2 7.5 7Z" fill="#f6cf6b" />
    </>
  ),
}

const GIFT_ICON = (
  <>
    <rect x="6" y="17" width="28" height="18" rx="2" fill="#7c1f2c" />
    <path d="M4 11h32v6H4ZM20 11v24M20 11c-9 0-10-8-5-8 3 0 5 4 5 8 0-4 2-8 5-8 5 0 4 8-5 8Z" />
  </>
)

/** Shows the card back itself, or an icon for any other kind of reward. */
export function RewardPicture({ id }: { id: string }) {
  if (isCatalogueCardBackId(id))
    return (
      <span className="level-up__back" aria-hidden="true">
        <ClosedCard cardBackId={id} width={46} />
      </span>
    )
  const category = findCosmetic(id)?.category
  return (
    <span className="level-up__glyph" aria-hidden="true">
      {cosmeticRewardIcon(id)}
      <svg viewBox="0 0 40 40">{category ? CATEGORY_ICONS[category] : GIFT_ICON}</svg>
    </span>
  )
}
