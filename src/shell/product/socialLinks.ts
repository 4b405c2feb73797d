/**
 * Labels and link states of the social networks; the keys of the labels define `SocialPlatform`,
 * which types the list and the links.
 */
export const SOCIAL_PLATFORM_LABELS = {
  facebook: 'Facebook',
  instagram: 'Instagram',
  x: 'X',
  youtube: 'YouTube',
  tiktok: 'TikTok',
  discord: 'Discord',
  telegram: 'Telegram',
} as const

export type SocialPlatform = keyof typeof SOCIAL_PLATFORM_LABELS
export type SocialLinkEntry = { kind: 'configured'; url: string } | { kind: 'coming-soon' }

/**
 * The compiler rejects unknown names here but does not notice a missing one, unlike in
 * `SOCIAL_LINKS`, where each platform needs an entry.
 */
export const SOCIAL_PLATFORMS: readonly SocialPlatform[] = [
  'facebook',
  'instagram',
  'x',
  'youtube',
  'tiktok',
  'discord',
  'telegram',
]

export const SOCIAL_LINKS: Record<SocialPlatform, SocialLinkEntry> = {
  facebook: { kind: 'coming-soon' },
  instagram: { kind: 'coming-soon' },
  x: { kind: 'coming-soon' },
  tiktok: { kind: 'coming-soon' },
  youtube: { kind: 'coming-soon' },
  discord: { kind: 'coming-soon' },
  telegram: { kind: 'coming-soon' },
}

export const isSocialLinkConfigured = (entry: SocialLinkEntry) => entry.kind === 'configured'
