export type HubCardId = 'level' | 'xp' | 'coins' | 'rating' | 'daily' | 'missions' | 'tiers' | 'unlocks'

export type ProgressionHubCard = {
  readonly id: HubCardId
  readonly title: string
  readonly description: string
  readonly icon: string
  /** The panel's place in the order of pages; the figures share the first. */
  readonly pageIndex: number
  readonly testId: string
  /** The value of `focus` in the address that lights the card up. */
  readonly focusKey: string
  readonly variant?: 'coins'
}

export const PROGRESSION_HUB_CARDS: readonly ProgressionHubCard[] = Object.freeze([
  card('level', 'Player Level', 'Your overall progression tier.', '⭐', 0),
  card('xp', 'XP Progress', 'Match-by-match experience growth.', '✺', 0),
  {
    ...card('coins', 'Velmora Coins', 'In-game soft currency. No cash value.', '🪙', 0),
    focusKey: 'wallet',
    variant: 'coins',
  },
  card('rating', 'Rating', 'Match performance score.', '♛', 0),
  card('daily', 'Daily Bonus', 'Claim your daily Velmora Coins reward.', '🎁', 1),
  card('missions', 'Missions', 'Daily missions and bonus tasks.', '✦', 2),
  card('tiers', 'Table Tiers', 'Unlock visual table tiers as you grow.', '🪑', 3),
  card('unlocks', 'Unlocks', 'Cosmetic card backs, frames, titles.', '🎴', 4),
])

function card(id: HubCardId, title: string, description: string, icon: string, pageIndex: number): ProgressionHubCard {
  return { id, title, description, icon, pageIndex, testId: `progression-hub-card-${id}`, focusKey: id }
}
