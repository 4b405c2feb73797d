/*
 * Defines what can be chosen in the lobby: the strength of the bots and the modes of play.
 * TierChips shows the tiers, and the chosen one goes into kestaniModeTiles, which builds the tiles
 * that KestaniModeTile renders. Only the Quick Play tile depends on the tier, in its texts and in
 * its target.
 */
import type { ComponentType } from 'react'
import type { GoldIconProps } from '../../shell/icons/GoldIcon'
import { HelpIcon, LearnIcon, PrivateTableIcon, QuickPlayIcon } from '../../shell/icons/goldIcons'
import { PRODUCTS } from '../../shell/product/product'

/**
 * Skill levels of the bots. Bots of higher levels make riskier bids and play their cards better. The game page reads the
 * level from the URL.
 */
export const KESTANI_TIER_CHIPS = [
  { id: 'casual', label: 'Casual', hint: 'Raises with 2 points to spare' },
  { id: 'pro', label: 'Pro', hint: 'Raises with 1 point to spare' },
  { id: 'elite', label: 'Elite', hint: 'Plays its cards best' },
] as const

/**
 * A union of the three literal entries, so that an id or label outside the list does not compile.
 */
export type KestaniTier = (typeof KESTANI_TIER_CHIPS)[number]

export type KestaniLobbyModeTile = {
  /**
   * It also names the picture of the tile: 'rules' loads `/kestani-art/rules.webp`. A new id needs
   * such a file.
   */
  readonly id: 'quickplay' | 'learn' | 'private' | 'rules'
  readonly Icon: ComponentType<GoldIconProps>
  readonly title: string
  readonly bengali: string
  readonly desc: string
  /** Shorter description for phones. */
  readonly shortText: string
  /**
   * Becomes the class `is-featured` or `is-wide`. 'featured' also turns the button gold, while
   * tiles of other sizes get a quiet one.
   */
  readonly size?: 'featured' | 'wide'
  /** Label and target of the button. Planned modes have no button. */
  readonly action?: { readonly buttonLabel: string; readonly to: string }
}

const { routes } = PRODUCTS.kestani29

/**
 * The tier travels to the game page in the query: for Elite the text reads 'Solo vs 3 Elite bots.'
 * and the target is the play route followed by `?tier=elite`. The present ids pass through
 * encodeURIComponent unchanged. Giving the private tile an action is enough to make it clickable
 * and to remove its chip.
 */
export const kestaniModeTiles = (tier: KestaniTier): readonly KestaniLobbyModeTile[] => [
  {
    id: 'quickplay',
    Icon: QuickPlayIcon,
    title: 'Quick Play',
    bengali: 'বটের সাথে খেলো',
    desc: `Solo vs 3 ${tier.label} bots. You play P1 (South). Dealer rotates anti-clockwise.`,
    shortText: `Solo vs 3 ${tier.label} bots.`,
    size: 'featured',
    action: { buttonLabel: 'Start match', to: `${routes.play}?tier=${encodeURIComponent(tier.id)}` },
  },
  {
    id: 'learn',
    Icon: LearnIcon,
    title: 'Learn Kestani 29',
    bengali: 'শিখুন',
    desc: 'Guided 10-step tutorial · bidding, trump pick, reveal protocol, scoring.',
    shortText: 'Ten guided steps.',
    action: { buttonLabel: 'Open tutorial', to: routes.learn },
  },
  {
    id: 'private',
    Icon: PrivateTableIcon,
    title: 'Private Table',
    bengali: 'ব্যক্তিগত টেবিল',
    desc: 'Share a 6-letter code with friends. Partner across the table.',
    shortText: 'With friends, by a code.',
  },
  {
    id: 'rules',
    Icon: HelpIcon,
    title: 'Rules',
    bengali: 'খেলার নিয়ম',
    desc: 'Read the full bidding, trump reveal, and scoring rulebook.',
    shortText: 'Bidding, trump, scoring.',
    size: 'wide',
    action: { buttonLabel: 'Rulebook', to: routes.rules },
  },
]
