/*
 * Announces the planned Kestani 29 tournaments as a grid of cards. The page is static: it reads no
 * player data, and `KestaniHubCardGrid` draws what the list below holds.
 */
import { KestaniHubFrame } from '../../game29/frame/KestaniHubFrame'
import { type KestaniHubCard, KestaniHubCardGrid } from '../frame/KestaniHubCardGrid'

/**
 * The cups are announcements, so the rules in their blurbs are plain text and nothing on this page
 * enforces them. Every card carries "Coming soon" as its `unlock` text. A new cup needs an id that
 * differs from the others.
 */
const KESTANI_TOURNAMENT_CUPS: readonly KestaniHubCard[] = [
  {
    id: 'bronze',
    label: 'Bronze Revoze',
    bengali: 'ব্রোঞ্জ মেহফিল',
    glyph: '❖',
    blurb: 'Daily 4-table ladder. Open to all Kestani 29 players. No entry cost.',
    unlock: 'Coming soon',
  },
  {
    id: 'royal',
    label: 'Royal Jot Cup',
    bengali: 'রাজকীয় জোট কাপ',
    glyph: '✦',
    blurb: 'Weekly partnership ladder. Top 16 advance. Trump suit re-rolls every round.',
    unlock: 'Coming soon',
  },
  {
    id: 'hidden',
    label: 'Hidden Trump Invitational',
    bengali: 'গোপন কেস্তানি আমন্ত্রণ',
    glyph: '♛',
    blurb: 'Monthly invitational — sealed trump, double-stake tricks. Champion seat at the Zarimel table.',
    unlock: 'Coming soon',
  },
]

/** Announces three tournaments. */
export const KestaniTournamentsPage = () => (
  <KestaniHubFrame page="tournaments">
    <KestaniHubCardGrid
      code="tn"
      page="tournaments"
      title="Kestani 29 Tournaments"
      bengali="কেস্তানি ২৯ — সাপ্তাহিক প্রতিযোগিতা"
      copy="Kestani 29 weekly tournaments — opening soon."
      cards={KESTANI_TOURNAMENT_CUPS}
      empty="Stay tuned — first bracket lights up at launch."
    />
  </KestaniHubFrame>
)
