import type { CSSProperties } from 'react'
import type { CardBackRarity, CardBackRecord } from '../../cardart/cardBackCatalogue'
import { findCosmetic } from '../catalogues/cosmetics'

export const CARD_BACK_RARITY_STYLES: Readonly<Record<CardBackRarity, { label: string; tone: string }>> = {
  starter: { label: 'Starter', tone: '#8de08d' },
  premium: { label: 'Premium', tone: '#f1d27a' },
  heritage: { label: 'Heritage', tone: '#e8c068' },
  legendary: { label: 'Legendary', tone: '#a8f0ff' },
}

/** Returns the rarity's colour as a CSS variable. */
export const rarityTone = (rarity: CardBackRarity): CSSProperties & Record<'--rarity-tone', string> => ({
  '--rarity-tone': CARD_BACK_RARITY_STYLES[rarity].tone,
})

const cardBackPrice = (id: string): number => findCosmetic(id)?.unlockCost ?? 0

/** A card back with its price and whether the player owns or has equipped it. */
export type CardBackTileState = {
  readonly visual: CardBackRecord
  readonly priceCoins: number
  readonly owned: boolean
  readonly equipped: boolean
  readonly canAfford: boolean
}

/**
 * Returns the state of a card back's tile. If the balance is unknown (`null`), the card back counts as affordable, and
 * the server checks the balance at the purchase.
 */
export function cardBackTileState(
  visual: CardBackRecord,
  ownedIds: ReadonlySet<string>,
  activeId: string,
  balance: number | null,
): CardBackTileState {
  const priceCoins = cardBackPrice(visual.id)
  return {
    visual,
    priceCoins,
    owned: ownedIds.has(visual.id),
    equipped: visual.id === activeId,
    canAfford: balance === null || balance >= priceCoins,
  }
}
