/*
 * Describes the tabs of the leaderboards as hub cards, in one constant list of names, glyphs and
 * short texts.
 */
import type { KestaniHubCard } from '../frame/KestaniHubCardGrid'

/**
 * Only 'global' goes without an `empty` text. The other three carry 'Coming soon.' there, to be
 * dropped once a tab has entries to show.
 */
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
    empty: 'Coming soon.',
  },
  {
    id: 'friends',
    label: 'Friends',
    bengali: 'বন্ধুরা',
    glyph: '♛',
    blurb: "Your private circle's Kestani 29 standings.",
    empty: 'Coming soon.',
  },
  {
    id: 'trophies',
    label: 'Trophies',
    bengali: 'ট্রফি',
    glyph: '✺',
    blurb: 'Lifetime cabinet — Royal Jot, Hidden Trump, Clean Sweep.',
    empty: 'Coming soon.',
  },
]
