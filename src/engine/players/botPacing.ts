export type BotDelayKind = 'playCard' | 'firstPhaseBid' | 'highAskCall' | 'highAskCounter' | 'openOrClosed'

/** How long a computer player seems to think, at standard pacing. The settings tell it in words (`PACING_COPY`). */
const BOT_DELAY_MS: Readonly<Record<BotDelayKind, number>> = {
  playCard: 2500,
  firstPhaseBid: 4000,
  highAskCall: 4000,
  highAskCounter: 4000,
  openOrClosed: 4000,
}

/** How the player's setting stretches it. */
const MATCH_PACING_FACTOR = { fast: 0.55, standard: 1, slow: 1.2 } as const
export type MatchPacingMode = keyof typeof MATCH_PACING_FACTOR

/** Takes the player's setting as it is found; anything but the three modes plays at standard pace. */
export function currentPacingFactor(mode: unknown): number {
  return mode === 'fast' || mode === 'slow' ? MATCH_PACING_FACTOR[mode] : MATCH_PACING_FACTOR.standard
}

export function pacedBotDelay(decision: BotDelayKind, mode: unknown): number {
  return Math.round(BOT_DELAY_MS[decision] * currentPacingFactor(mode))
}
