import type { KestaniHubCard } from '../frame/KestaniHubCardGrid'

export const KESTANI_LEADERBOARD_TABS: readonly KestaniHubCard[] = [
  {
    id: 'global',
    label: 'Global',
    bengali: 'বিশ্বব্যাপী',
    glyph: '✦',
    blurb: 'All Kestani 29 players, ranked by wins.',
  },
  {
    id: 'regional',
    label: 'Regional',
    bengali: 'আঞ্চলিক',
    glyph: '❖',
    blurb: 'Bengali heartland tables — Kolkata · Dhaka · Sylhet · UK.',
  },
  {
    id: 'friends',
    label: 'Friends',
    bengali: 'বন্ধুরা',
    glyph: '♛',
    blurb: "Your private circle's Kestani 29 standings.",
  },
  {
    id: 'trophies',
    label: 'Trophies',
    bengali: 'ট্রফি',
    glyph: '✺',
    blurb: 'Lifetime cabinet — Royal Jot, Hidden Trump, Clean Sweep.',
  },
]
