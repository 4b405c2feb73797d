/** The sections of the landing page in their order, with the labels of their tabs. */
export const KESTANI_LANDING_TABS = [
  { id: 'hero', label: 'Welcome' },
  { id: 'how', label: 'How to Play' },
  { id: 'modes', label: 'Modes' },
  { id: 'tiers', label: 'Bot Tiers' },
  { id: 'why', label: 'Why Kestani 29' },
  { id: 'friends', label: 'Friends' },
  { id: 'cta', label: 'Play' },
] as const
