import { DAILY_WHEEL_SLOTS, type DailyWheelSlot, type WheelAccent } from '../catalogues/dailyWheel'

export const WHEEL_ACCENT_COLOURS: Readonly<Record<WheelAccent, { base: string; light: string }>> = {
  gold: { base: '#c9962f', light: '#f1d27a' },
  emerald: { base: '#1f5d3a', light: '#2f8a55' },
  violet: { base: '#5a3aa8', light: '#8054d6' },
  premium: { base: '#8a1f4a', light: '#c2376a' },
}

/** Angle that each slot covers on the wheel. */
export const SLOT_DEGREES = 360 / DAILY_WHEEL_SLOTS.length

/** Returns the slot for an index from the backend. Invalid indexes also give a slot. */
export function wheelSlotAt(index: unknown): DailyWheelSlot {
  const wholeIndex = typeof index === 'number' && !Number.isNaN(index) ? Math.trunc(index) : 0
  return DAILY_WHEEL_SLOTS[Math.min(DAILY_WHEEL_SLOTS.length - 1, Math.max(0, wholeIndex))]
}

export function wedgeText({ kind, coins, xp }: DailyWheelSlot): string {
  if (kind === 'xp_bonus') return `+${xp} XP`
  return kind === 'coins_royal' ? 'Royal' : String(coins)
}

/** Number of full rotations before the wheel stops. */
const FULL_ROTATIONS = 8

/**
 * Returns the clockwise angle that brings a slot below the pointer at the top. A second spin continues from
 * `currentAngle`, and never turns back.
 */
export function landingAngle(index: number, currentAngle = 0): number {
  return (Math.ceil(currentAngle / 360) + FULL_ROTATIONS) * 360 - SLOT_DEGREES * index
}
