export type HubCardId = 'level' | 'xp' | 'coins' | 'rating' | 'daily' | 'missions' | 'tiers' | 'unlocks'

export type ProgressionHubCard = {
  readonly id: HubCardId
  readonly title: string
  readonly description: string
  readonly icon: string
  readonly testId: string
  /** Value of the URL parameter `focus` that highlights this tile. */
  readonly focusKey: string
  readonly variant?: 'coins'
}

export const PROGRESSION_HUB_CARDS: readonly ProgressionHubCard[] = Object.freeze([
  card('level', 'Player Level', 'Your overall progression tier.', '⭐'),
  card('xp', 'XP Progress', 'Match-by-match experience growth.', '✺'),
  {
    ...card('coins', 'Velmora Coins', 'In-game soft currency. No cash value.', '🪙'),
    focusKey: 'wallet',
    variant: 'coins',
  },
  card('rating', 'Rating', 'Match performance score.', '♛'),
  card('daily', 'Daily Bonus', 'Claim your daily Velmora Coins reward.', '🎁'),
  card('missions', 'Missions', 'Daily missions and bonus tasks.', '✦'),
  card('tiers', 'Table Tiers', 'Unlock visual table tiers as you grow.', '🪑'),
  card('unlocks', 'Unlocks', 'Cosmetic card backs, frames, titles.', '🎴'),
])

function card(id: HubCardId, title: string, description: string, icon: string): ProgressionHubCard {
  return { id, title, description, icon, testId: `progression-hub-card-${id}`, focusKey: id }
}
