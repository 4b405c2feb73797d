/**
 * How long bots wait before they bid, choose a trump or play a card. The player's speed setting applies to cards only.
 */
export const KESTANI_BOT_DELAY_MS = {
  BID: 1000,
  TRUMP: 1600,
  PLAY: { swift: 800, balanced: 1500, leisurely: 2400 },
} as const

/** Maximum time that a won trick stays on the table, which is the length of its sounds. */
export const TRICK_PAUSE_MS = 1240

/**
 * Returns how long a won trick stays on the table. This is part of the delay before the next card, so it is shorter at
 * a fast speed.
 */
export const trickPauseMs = (cardDelayMs: number): number => Math.min(TRICK_PAUSE_MS, cardDelayMs)
