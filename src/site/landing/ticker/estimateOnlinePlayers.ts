const wave = (hourUtc: number, peak: number) => Math.cos((2 * Math.PI * (hourUtc - peak)) / 24)

/** How busy an evening game is at an hour of the day. Nobody is counted: whoever shows the figure says so. */
export function estimateOnlinePlayers(hourUtc: number, jitter: number): number {
  const mix = 0.6 * wave(hourUtc, 16) + 0.4 * wave(hourUtc, 19.5)
  const base = 4800 + ((mix + 1) / 2) * 8400
  const sway = Math.min(1, Math.max(-1, jitter)) * 0.004
  return Math.min(14_800, Math.max(3200, Math.round(base * (1 + sway))))
}
