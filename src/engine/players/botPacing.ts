export type BotDelayKind = 'playCard' | 'firstPhaseBid' | 'highAskCall' | 'highAskCounter' | 'openOrClosed'

/**
 * How long bots wait before each kind of action, at standard speed. `PACING_COPY` states these times on the settings
 * page.
 */
const BOT_DELAY_MS: Readonly<Record<BotDelayKind, number>> = {
  playCard: 2500,
  firstPhaseBid: 4000,
  highAskCall: 4000,
  highAskCounter: 4000,
  openOrClosed: 4000,
}

/** Multiplies the bots' delays, according to the player's setting. */
const MATCH_PACING_FACTOR = { fast: 0.55, standard: 1, slow: 1.2 } as const
export type MatchPacingMode = keyof typeof MATCH_PACING_FACTOR

/** Returns the factor for the stored setting; unknown values count as standard. */
export function currentPacingFactor(mode: unknown): number {
  return mode === 'fast' || mode === 'slow' ? MATCH_PACING_FACTOR[mode] : MATCH_PACING_FACTOR.standard
}

export function pacedBotDelay(decision: BotDelayKind, mode: unknown): number {
  return Math.round(BOT_DELAY_MS[decision] * currentPacingFactor(mode))
}
