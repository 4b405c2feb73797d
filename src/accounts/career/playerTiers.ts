import { readText, writeText } from '../../shell/storage/storage'
import { hashAccountId } from '../session/hashAccountId'

/** A gradient of two dark colours and a light accent. */
export interface TierPalette {
  readonly start: string
  readonly mid: string
  readonly end: string
  readonly accent: string
}

export interface PlayerTier {
  readonly id: string
  readonly name: string
  readonly minLevel: number
  readonly glyph: string
  readonly palette: TierPalette
  readonly tagline: string
}

/** Tiers in ascending order. */
export const PLAYER_TIERS: readonly PlayerTier[] = Object.freeze([
  {
    id: 'apprentice',
    name: 'Apprentice',
    minLevel: 1,
    glyph: '◆',
    palette: { start: '#5a5a62', mid: '#3a3a44', end: '#16161a', accent: '#c8d0d8' },
    tagline: 'Learning the rhythm of 304.',
  },
  {
    id: 'adept',
    name: 'Adept',
    minLevel: 5,
    glyph: '✦',
    palette: { start: '#5a3e10', mid: '#3a280a', end: '#160e04', accent: '#c4763a' },
    tagline: 'The bid no longer feels strange.',
  },
  {
    id: 'master',
    name: 'Master',
    minLevel: 10,
    glyph: '★',
    palette: { start: '#1a4030', mid: '#0e2820', end: '#04140d', accent: '#5cb878' },
    tagline: 'A steady hand at every table.',
  },
  {
    id: 'diamond',
    name: 'Diamond',
    minLevel: 20,
    glyph: '◈',
    palette: { start: '#1a3f78', mid: '#0d2349', end: '#04101f', accent: '#7ab8ff' },
    tagline: 'The trump suit reveals itself.',
  },
  {
    id: 'champion',
    name: 'Champion',
    minLevel: 35,
    glyph: '♛',
    palette: { start: '#8a6418', mid: '#5a3e10', end: '#160e04', accent: '#f1d27a' },
    tagline: 'Royal Matches are a habit.',
  },
  {
    id: 'legend',
    name: 'Legend',
    minLevel: 50,
    glyph: '⚜',
    palette: { start: '#3a1a5a', mid: '#240e3e', end: '#0a0418', accent: '#c890ff' },
    tagline: 'The mehfil knows your name.',
  },
])

export function tierForLevel(level: number): PlayerTier {
  const reachedTier = Number.isFinite(level) ? PLAYER_TIERS.findLast((tier) => tier.minLevel <= level) : undefined
  return reachedTier ?? PLAYER_TIERS[0]
}

/** Returns the tier above this level, or null at the highest tier. */
export function nextTierForLevel(level: number): PlayerTier | null {
  return PLAYER_TIERS.find((tier) => tier.minLevel > level) ?? null
}

export function levelsToNextTier(level: number): number {
  const next = nextTierForLevel(level)
  return next ? Math.max(0, next.minLevel - level) : 0
}

export interface TierPromotion {
  readonly from: PlayerTier
  readonly to: PlayerTier
}

/** Time for which a player's promotion to a higher tier is shown. */
export const TIER_PROMOTION_DISPLAY_MS = 3200

const LAST_SEEN_KEY = 'velmora304.lastSeenTier.v1'
/** Storage key for the hash of the account whose tier is stored under `LAST_SEEN_KEY`. */
const LAST_SEEN_PLAYER_KEY = 'velmora304.lastSeenTierPlayer.v1'

function lastSeenTier(player: string): string | null {
  const seenPlayer = readText(LAST_SEEN_PLAYER_KEY)
  if (player && seenPlayer !== player) writeText(LAST_SEEN_PLAYER_KEY, player)
  return player && seenPlayer && seenPlayer !== player ? null : readText(LAST_SEEN_KEY)
}

/**
 * Stores the player's tier. Returns a promotion if the tier is higher than the one stored by the last call. Returns
 * null on the first call on a device, and on the first call after another player has signed in.
 */
export function checkTierPromotion(level: number, playerId?: string): TierPromotion | null {
  const to = tierForLevel(level)
  const lastSeen = lastSeenTier(playerId ? hashAccountId(playerId) : '')
  if (lastSeen === to.id) return null
  const from = PLAYER_TIERS.find((tier) => tier.id === lastSeen)
  writeText(LAST_SEEN_KEY, to.id)
  return from && from.minLevel < to.minLevel ? { from, to } : null
}

export const TIER_PROMOTED_EVENT = 'velmora304-tier-promoted'

export function announceTierPromotion(promotion: TierPromotion): void {
  if (typeof window === 'undefined') return
  window.dispatchEvent(new CustomEvent(TIER_PROMOTED_EVENT, { detail: promotion }))
}
