/*
 * Defines the rewards of the season pass as two parallel lists, one free and one premium. The
 * position in a list is the tier: index 0 holds the reward of tier 1. Both lists are built from a
 * few shared reward objects.
 */
import type { SymbolName } from '../trophies/symbols'

type KestaniPassReward = {
  readonly kind: 'coins' | 'xp' | 'cosmetic' | 'title'
  readonly label: string
  readonly symbol: SymbolName
}

/**
 * The same object stands at many tiers, so a reward cannot identify its tier or serve as a unique
 * key.
 */
const COINS: KestaniPassReward = { kind: 'coins', label: 'Coins', symbol: 'coins' }
const XP: KestaniPassReward = { kind: 'xp', label: 'XP', symbol: 'stripes' }
const CARD_BACK: KestaniPassReward = { kind: 'cosmetic', label: 'Card Back', symbol: 'hidden' }
const TITLE: KestaniPassReward = { kind: 'title', label: 'Title', symbol: 'laurel' }
const FRAME: KestaniPassReward = { kind: 'cosmetic', label: 'Frame', symbol: 'frame' }
const CROWN: KestaniPassReward = { kind: 'cosmetic', label: 'Crown', symbol: 'crown' }
const CHARM: KestaniPassReward = { kind: 'cosmetic', label: 'Charm', symbol: 'charm' }
/**
 * The "plus" rewards share kind and symbol with their plain forms, so only the label tells them
 * apart.
 */
const COINS_PLUS: KestaniPassReward = { kind: 'coins', label: 'Coins+', symbol: 'coins' }
const XP_PLUS: KestaniPassReward = { kind: 'xp', label: 'XP+', symbol: 'stripes' }
const CROWN_PLUS: KestaniPassReward = { kind: 'cosmetic', label: 'Crown+', symbol: 'crown' }

/** The free rewards, one for each of the thirty tiers. */
export const KESTANI_PASS_FREE_REWARDS: readonly KestaniPassReward[] = [
  COINS,
  XP,
  COINS,
  XP,
  CARD_BACK,
  COINS,
  XP,
  TITLE,
  COINS,
  XP,
  COINS,
  FRAME,
  XP,
  COINS,
  TITLE,
  COINS,
  XP,
  CARD_BACK,
  COINS,
  XP,
  COINS,
  TITLE,
  XP,
  FRAME,
  COINS,
  XP,
  COINS,
  TITLE,
  XP,
  CROWN,
]

/**
 * Must stay as long as the free list, now thirty entries, since the type does not check the
 * length.
 */
export const KESTANI_PASS_PREMIUM_REWARDS: readonly KestaniPassReward[] = [
  CHARM,
  COINS_PLUS,
  TITLE,
  FRAME,
  COINS_PLUS,
  XP_PLUS,
  CARD_BACK,
  TITLE,
  COINS_PLUS,
  XP_PLUS,
  CHARM,
  COINS_PLUS,
  TITLE,
  FRAME,
  XP_PLUS,
  CARD_BACK,
  COINS_PLUS,
  TITLE,
  XP_PLUS,
  CHARM,
  COINS_PLUS,
  TITLE,
  FRAME,
  XP_PLUS,
  COINS_PLUS,
  CARD_BACK,
  TITLE,
  XP_PLUS,
  COINS_PLUS,
  CROWN_PLUS,
]

/**
 * Counts the free list alone, so a tier added only to the premium list does not raise this number.
 */
export const KESTANI_PASS_TIER_COUNT = KESTANI_PASS_FREE_REWARDS.length
