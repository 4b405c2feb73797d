/**
 * Holds the fixed texts and links of the lobby: game modes, a short list of rules and shortcuts.
 * The data contains no behaviour; whether a tile can be opened follows from the presence of its
 * link, which is `action` for a mode and `to` for a shortcut. To make a tile available, add that
 * field.
 */
export interface ModeTile {
  readonly eyebrow: string
  readonly title: string
  readonly body: string
  /** The link of the tile. Without a link the tile is shown as "coming soon". */
  readonly action?: { readonly cta: string; readonly to: string }
  /** True for the most popular mode, which is highlighted. */
  readonly isFeatured?: boolean
  /**
   * For the modes without a link this id ends in `-soon`; the shortcuts do not follow that
   * pattern.
   */
  readonly testId: string
}

/**
 * Both available modes open the same path, and only the query `mode=practice` tells them apart.
 */
export const ZOZE_MODE_TILES: readonly ModeTile[] = [
  {
    eyebrow: 'Solo',
    title: 'Quick Play',
    body: 'Jump into a single match against 3 Pro bots. You play S1 (South). Hakem rotates per the Iranian Classic rule.',
    action: { cta: 'Start match', to: '/zoze/play' },
    isFeatured: true,
    testId: 'zoze-mode-quickplay',
  },
  {
    eyebrow: 'Solo',
    title: 'Practice',
    body: 'No clock on your turns. Best for learning Zoze declarations and trick-counting.',
    action: { cta: 'Practice', to: '/zoze/play?mode=practice' },
    testId: 'zoze-mode-practice',
  },
  {
    eyebrow: 'Multiplayer',
    title: 'Private Room',
    body: 'Share a 6-letter code with friends. Partner across the table.',
    testId: 'zoze-mode-private-soon',
  },
  {
    eyebrow: 'Ranked',
    title: 'Ranked Ladder',
    body: 'Climb the 6-tier rank ladder. Seasons reset every 6 weeks.',
    testId: 'zoze-mode-ranked-soon',
  },
]

/**
 * Plain sentences that are not derived from the rules code, so a change of the rules must be
 * repeated here.
 */
export const ZOZE_QUICK_RULES = [
  '4 players in 2 partnerships across the table (S1 ↔ S3, S2 ↔ S4).',
  'Hakem (حاکم) sees first 5 cards and declares the Zoze suit (trump).',
  'Must follow the led suit if you can. Trump beats non-trump.',
  'First team to 7 tricks wins a Dast. All 7 tricks before opponents = Kot (double).',
  'First team to 7 Dasts wins the match.',
]

export interface ShortcutTile {
  readonly icon: string
  readonly label: string
  readonly meta: string
  /** The path that the tile opens. Without a path the tile is shown as "coming soon". */
  readonly to?: string
  readonly testId: string
}

/**
 * Only the settings have a path so far, so the other three tiles appear as "coming soon".
 */
export const ZOZE_SHORTCUT_TILES: readonly ShortcutTile[] = [
  { icon: '♛', label: 'Profile', meta: 'Rank · Dasts · Achievements', testId: 'zoze-shortcut-profile' },
  {
    icon: '✦',
    label: 'Settings',
    meta: 'Sound · Bots',
    to: '/zoze/settings',
    testId: 'zoze-shortcut-settings',
  },
  { icon: '♠', label: 'Full Rules', meta: 'Hakem · Zoze · Dast · Kot', testId: 'zoze-shortcut-rules' },
  { icon: 'ﺡ', label: 'About Sarvel', meta: 'Orvelle Games · v1.0', testId: 'zoze-shortcut-about' },
]
