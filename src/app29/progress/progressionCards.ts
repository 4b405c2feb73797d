/**
 * Holds the fixed texts and icons of the five progression cards in one read-only list. The entries
 * carry no amounts of XP or coins, so whatever shows them has to bring the player's numbers
 * itself.
 */
export type KestaniProgressionCardId = 'xp' | 'coins' | 'rating' | 'daily' | 'missions'

type KestaniProgressionCard = {
  readonly id: KestaniProgressionCardId
  readonly title: string
  readonly bn: string
  readonly icon: string
  readonly description: string
  /** Explains why the card has no value yet. */
  readonly chip?: string
}

/**
 * The array type does not demand an entry for each id, nor does it reject a duplicate, so a new id
 * in the union needs its entry added here by hand.
 */
export const KESTANI_PROGRESSION_CARDS: readonly KestaniProgressionCard[] = [
  {
    id: 'xp',
    title: 'XP Progress',
    bn: 'অভিজ্ঞতা',
    icon: '✺',
    description: 'Match-by-match experience growth.',
  },
  {
    id: 'coins',
    title: 'Kestani Coins',
    bn: 'কয়েন',
    icon: '🪙',
    description: 'In-game soft currency. No cash value.',
  },
  {
    id: 'rating',
    title: 'Rating',
    bn: 'রেটিং',
    icon: '♛',
    description: 'Match performance score.',
    chip: 'Calibrating',
  },
  {
    id: 'daily',
    title: 'Daily Bonus',
    bn: 'দৈনিক পুরস্কার',
    icon: '✦',
    description: 'Claim your daily Kestani 29 reward.',
    chip: 'Coming soon',
  },
  {
    id: 'missions',
    title: 'Missions',
    bn: 'মিশন',
    icon: '▥',
    description: 'Daily missions and bonus tasks.',
    chip: 'Coming soon',
  },
]
