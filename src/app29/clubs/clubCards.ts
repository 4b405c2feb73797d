/*
 * Holds the texts of the three club cards in the form that KestaniHubCardGrid renders, in display
 * order.
 */
import type { KestaniHubCard } from '../frame/KestaniHubCardGrid'

/**
 * The grid builds class names and test ids from each id, and finds replacements by it. Each card
 * has its own `empty` text, which takes precedence over the page's.
 */
export const KESTANI_CLUB_CARDS: readonly KestaniHubCard[] = [
  {
    id: 'my',
    label: 'My Club',
    bengali: 'আমার ক্লাব',
    glyph: '♛',
    blurb: 'Your home Revoze — shared chat, weekly partnership ladder, captain seat.',
    empty: 'Kestani 29 clubs launching soon.',
  },
  {
    id: 'discover',
    label: 'Discover',
    bengali: 'অনুসন্ধান',
    glyph: '✦',
    blurb: 'Browse Bengali-tradition Mehfils by region, language, and partnership style.',
    empty: 'Coming soon.',
  },
  {
    id: 'create',
    label: 'Create',
    bengali: 'নতুন গঠন',
    glyph: '❖',
    blurb: 'Forge a Revoze with your trio — captain badge, club crest, weekly trophy.',
    empty: 'Club founding opens next phase.',
  },
]
