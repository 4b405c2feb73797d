import type { AchievementTier } from '../career/achievements'
import { GoldMedallion } from './GoldMedallion'

const TIER_COLOURS: Readonly<Record<AchievementTier, { middle: string; dark: string }>> = {
  bronze: { middle: '#c4763a', dark: '#5a2e10' },
  silver: { middle: '#c8d0d8', dark: '#5a6068' },
  gold: { middle: '#f1d27a', dark: '#8a6418' },
  royal: { middle: '#a26ad8', dark: '#3a1a5a' },
}
const LOCKED = { middle: '#7b817d', dark: '#2c322f' }

type AchievementMedallionProps = {
  /** Must be unique on the page, because it is part of the SVG gradients' ids. */
  id: string
  tier: AchievementTier
  glyph: string
  locked?: boolean
}

/** Medal of an achievement, in the colour of its tier. */
export function AchievementMedallion({ id, tier, glyph, locked = false }: AchievementMedallionProps) {
  const visibleGlyph = locked ? '?' : glyph
  const isSingleGlyph = [...visibleGlyph].length === 1
  return (
    <GoldMedallion
      id={id}
      rim={{ radius: 40, width: 3.2 }}
      discRadius={31}
      middleColourOffset="60%"
      {...(locked ? LOCKED : TIER_COLOURS[tier])}
      glyph={visibleGlyph}
      glyphSize={isSingleGlyph ? 30 : 18}
      glyphOffset={isSingleGlyph ? 10 : 6.5}
      hasInnerRing
    />
  )
}
