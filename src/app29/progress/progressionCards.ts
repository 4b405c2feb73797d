export type KestaniProgressionCardId = 'xp' | 'coins' | 'rating' | 'daily' | 'missions'

type KestaniProgressionCard = {
  readonly id: KestaniProgressionCardId
  readonly title: string
  readonly bn: string
  readonly icon: string
  readonly description: string
  /** Text that is shown as long as there is no value. */
  readonly placeholder: string
  /** Is shown as long as there is no value. */
  readonly chip?: string
}

export const KESTANI_PROGRESSION_CARDS: readonly KestaniProgressionCard[] = [
  {
    id: 'xp',
    title: 'XP Progress',
    bn: 'অভিজ্ঞতা',
    icon: '✺',
    description: 'Match-by-match experience growth.',
    placeholder: '—',
  },
  {
    id: 'coins',
    title: 'Kestani Coins',
    bn: 'কয়েন',
    icon: '🪙',
    description: 'In-game soft currency. No cash value.',
    placeholder: '—',
  },
  {
    id: 'rating',
    title: 'Rating',
    bn: 'রেটিং',
    icon: '♛',
    description: 'Match performance score.',
    placeholder: '—',
    chip: 'Calibrating',
  },
  {
    id: 'daily',
    title: 'Daily Bonus',
    bn: 'দৈনিক পুরস্কার',
    icon: '✦',
    description: 'Claim your daily Kestani 29 reward.',
    placeholder: '—',
    chip: 'Coming soon',
  },
  {
    id: 'missions',
    title: 'Missions',
    bn: 'মিশন',
    icon: '▥',
    description: 'Daily missions and bonus tasks.',
    placeholder: '—',
    chip: 'Coming soon',
  },
]
