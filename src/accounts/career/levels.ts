/**
 * Converts total XP to a level and the progress within it. Levels start at 1 and each spans the
 * same amount of XP: 1250 XP is level 3, with 250 XP gained in it and 250 to go.
 */
const XP_PER_LEVEL = 500

export type LevelProgress = {
  readonly level: number
  readonly currentLevelXp: number
  readonly nextLevelXp: number
  readonly xpInLevel: number
  readonly xpToNext: number
  readonly progress01: number
  readonly progressPercent: number
}

export function levelFromXp(xp: number): number {
  if (!Number.isFinite(xp) || xp < 0) return 1
  return Math.floor(xp / XP_PER_LEVEL) + 1
}

export function levelProgress(xpTotal: number): LevelProgress {
  // Rounds down first, so the XP amounts in the result are whole numbers. At 499 XP, 1 XP is still
  // missing although `progressPercent` rounds 99.8 to 100.
  const xp = Number.isFinite(xpTotal) && xpTotal > 0 ? Math.floor(xpTotal) : 0
  const level = levelFromXp(xp)
  const currentLevelXp = (level - 1) * XP_PER_LEVEL
  const nextLevelXp = level * XP_PER_LEVEL
  const xpInLevel = xp - currentLevelXp
  const progress01 = xpInLevel / XP_PER_LEVEL
  return {
    level,
    currentLevelXp,
    nextLevelXp,
    xpInLevel,
    xpToNext: nextLevelXp - xp,
    progress01,
    progressPercent: Math.round(progress01 * 100),
  }
}

export function levelLabel(level: number, variant: 'compact' | 'full' = 'compact'): string {
  return `${variant === 'full' ? 'Level' : 'Lv.'} ${toWholeLevel(level)}`
}

function toWholeLevel(level: number): number {
  return Number.isFinite(level) && level >= 1 ? Math.floor(level) : 1
}
