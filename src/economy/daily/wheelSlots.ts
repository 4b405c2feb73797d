export type WheelAccent = 'gold' | 'emerald' | 'violet' | 'premium'

export type DailyWheelSlot = {
  /** Its place clockwise from the top. */
  readonly index: number
  readonly kind: 'coins' | 'xp_bonus' | 'coins_royal'
  readonly coins: number
  readonly xp: number
  readonly probability: number
  readonly label: string
  readonly accent: WheelAccent
}

/** What the wheel shows. The backend draws and pays by a table of its own that says the same. */
export const DAILY_WHEEL_SLOTS: readonly DailyWheelSlot[] = Object.freeze([
  { index: 0, kind: 'coins', coins: 200, xp: 0, probability: 0.25, label: '200 Coins', accent: 'gold' },
  { index: 1, kind: 'coins', coins: 400, xp: 0, probability: 0.25, label: '400 Coins', accent: 'gold' },
  { index: 2, kind: 'coins', coins: 600, xp: 0, probability: 0.22, label: '600 Coins', accent: 'gold' },
  { index: 3, kind: 'coins', coins: 1000, xp: 0, probability: 0.13, label: '1,000 Coins', accent: 'emerald' },
  { index: 4, kind: 'coins', coins: 1500, xp: 0, probability: 0.07, label: '1,500 Coins', accent: 'emerald' },
  { index: 5, kind: 'coins', coins: 3000, xp: 0, probability: 0.04, label: '3,000 Coins', accent: 'violet' },
  { index: 6, kind: 'xp_bonus', coins: 0, xp: 500, probability: 0.03, label: 'Bonus XP +500', accent: 'violet' },
  { index: 7, kind: 'coins_royal', coins: 6000, xp: 0, probability: 0.01, label: 'Royal 6,000', accent: 'premium' },
] as const)

export const WHEEL_ACCENT_COLOURS: Readonly<Record<WheelAccent, { base: string; light: string }>> = {
  gold: { base: '#c9962f', light: '#f1d27a' },
  emerald: { base: '#1f5d3a', light: '#2f8a55' },
  violet: { base: '#5a3aa8', light: '#8054d6' },
  premium: { base: '#8a1f4a', light: '#c2376a' },
}

/** The slot for an index of the backend; whatever it is, one of the eight. */
export function wheelSlotAt(index: unknown): DailyWheelSlot {
  const whole = typeof index === 'number' && !Number.isNaN(index) ? Math.trunc(index) : 0
  return DAILY_WHEEL_SLOTS[Math.min(7, Math.max(0, whole))]
}

export function wedgeText({ kind, coins }: DailyWheelSlot): string {
  if (kind === 'xp_bonus') return '+500 XP'
  return kind === 'coins_royal' ? 'Royal' : String(coins)
}

/** Turns before the wheel comes to rest. */
const TURNS = 8

/**
 * The clockwise angle that brings a slot under the pointer at twelve o'clock. A wheel that already rests somewhere goes
 * on from there, and never back.
 */
export function landingAngle(index: number, restingAt = 0): number {
  return (Math.ceil(restingAt / 360) + TURNS) * 360 - 45 * index
}
