/** How long a computer player of 29 thinks: about a bid, about trump, and about a card as the player's pacing has it. */
export const KESTANI_BOT_DELAY_MS = {
  BID: 1000,
  TRUMP: 1600,
  PLAY: { swift: 800, balanced: 1500, leisurely: 2400 },
} as const

/** How long a won trick lies, at the longest: its sounds take as much. */
export const TRICK_PAUSE_MS = 1240

/** It is part of the time for the next card, so with a swift pacing the trick lies shorter. */
export const trickPauseMs = (cardDelayMs: number): number => Math.min(TRICK_PAUSE_MS, cardDelayMs)
