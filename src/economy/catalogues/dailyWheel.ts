/*
 * Builds the slots of the daily wheel once, when the module loads. The rows state reward,
 * probability and accent, and `map` adds the position and a label derived from the reward. Moving
 * a row therefore changes its `index`.
 */
import { formatCount } from '../../shell/texts/numberTexts'

export type WheelAccent = 'gold' | 'emerald' | 'violet' | 'premium'

export type DailyWheelSlot = {
  /** Position on the wheel, clockwise from the top. */
  readonly index: number
  readonly kind: 'coins' | 'xp_bonus' | 'coins_royal'
  readonly coins: number
  readonly xp: number
  /**
   * Share of 1. The eight values add up to 1, so raising one means lowering another.
   */
  readonly probability: number
  readonly label: string
  readonly accent: WheelAccent
}

/** The slots of the daily wheel, with their probabilities and rewards. */
export const DAILY_WHEEL_SLOTS: readonly DailyWheelSlot[] = Object.freeze(
  (
    [
      { kind: 'coins', coins: 200, xp: 0, probability: 0.25, accent: 'gold' },
      { kind: 'coins', coins: 400, xp: 0, probability: 0.25, accent: 'gold' },
      { kind: 'coins', coins: 600, xp: 0, probability: 0.22, accent: 'gold' },
      { kind: 'coins', coins: 1000, xp: 0, probability: 0.13, accent: 'emerald' },
      { kind: 'coins', coins: 1500, xp: 0, probability: 0.07, accent: 'emerald' },
      { kind: 'coins', coins: 3000, xp: 0, probability: 0.04, accent: 'violet' },
      { kind: 'xp_bonus', coins: 0, xp: 500, probability: 0.03, accent: 'violet' },
      { kind: 'coins_royal', coins: 6000, xp: 0, probability: 0.01, accent: 'premium' },
    ] as const
  ).map((slot, index) => ({ ...slot, index, label: labelOf(slot) })),
)

/**
 * Runs before `index` and `label` exist, hence the `Pick`. An `xp_bonus` slot has 0 coins, so its
 * label has to use `xp`, here 500.
 */
function labelOf({ kind, coins, xp }: Pick<DailyWheelSlot, 'kind' | 'coins' | 'xp'>): string {
  if (kind === 'xp_bonus') return `Bonus XP +${formatCount(xp)}`
  return kind === 'coins_royal' ? `Royal ${formatCount(coins)}` : `${formatCount(coins)} Coins`
}
