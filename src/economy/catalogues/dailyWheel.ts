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

/** What the daily wheel shows, and what is drawn and paid. */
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
