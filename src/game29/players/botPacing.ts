/**
 * How long bots wait before they bid, choose a trump or play a card. The player's speed setting applies to cards only.
 */
export const KESTANI_BOT_DELAY_MS = {
  BID: 1000,
  TRUMP: 1600,
  PLAY: { swift: 800, balanced: 1500, leisurely: 2400 },
} as const

/** The longest time in ms for which a won trick stays on the table. The sounds of a won trick have the same length. */
export const TRICK_PAUSE_MS = 1240

/**
 * Returns how long a won trick stays on the table. The next card is played `cardDelayMs` after the last one, so the
 * trick cannot stay longer than that.
 */
export const trickPauseMs = (cardDelayMs: number): number => Math.min(TRICK_PAUSE_MS, cardDelayMs)
