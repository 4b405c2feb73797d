import { useMemo } from 'react'
import * as v from 'valibot'
import type { PlayerIdentity } from '../../accounts/session/playerIdentity'
import { balanceColumns, booleanColumn, type DailyService, numberColumn, textColumn } from './dailyService'
import { type DailyClaimState, useDailyClaim } from './useDailyClaim'
import { wheelSlotAt } from './wheelSlots'

const dailySpinRow = v.pipe(
  v.object({
    ...balanceColumns,
    user_id: textColumn,
    spin_date_utc: textColumn,
    can_spin: booleanColumn,
    already_spun_today: booleanColumn,
    last_slot_index: v.fallback(v.unknown(), 0),
    last_base_coins: numberColumn(),
    last_base_xp: numberColumn(),
    last_multiplier: numberColumn(1),
    last_awarded_coins: numberColumn(),
    last_awarded_xp: numberColumn(),
    streak_day: numberColumn(),
  }),
  v.transform((row) => ({
    userId: row.user_id,
    spinDateUtc: row.spin_date_utc,
    canSpin: row.can_spin,
    alreadySpunToday: row.already_spun_today,
    lastSlot: wheelSlotAt(row.last_slot_index),
    lastBaseCoins: row.last_base_coins,
    lastBaseXp: row.last_base_xp,
    /** Factor that was applied to the last reward, such as 2 on the seventh day of a streak. */
    lastMultiplier: row.last_multiplier,
    lastAwardedCoins: row.last_awarded_coins,
    lastAwardedXp: row.last_awarded_xp,
    /** Today's position in the streak (1 to 7), whether or not the player has spun the wheel today. */
    streakDay: row.streak_day,
    coinsBalance: row.coins_balance,
    gemsBalance: row.gems_balance,
    xpTotal: row.xp_total,
    trophiesBalance: row.trophies_balance,
  })),
)

export type DailySpinSnapshot = Readonly<v.InferOutput<typeof dailySpinRow>>

export type DailyWheelState =
  | Exclude<DailyClaimState<DailySpinSnapshot>, { kind: 'ready' }>
  /** While the wheel is `spinning`, `snapshot` is still the one from before the spin. */
  | { readonly kind: 'spinning' | 'claimed'; readonly snapshot: DailySpinSnapshot }
  | { readonly kind: 'available'; readonly snapshot: DailySpinSnapshot; readonly spin: () => void }

export const DAILY_WHEEL: DailyService<DailySpinSnapshot> = {
  name: 'Daily Wheel',
  statusProcedure: 'get_daily_spin_status_v1',
  claimProcedure: 'spin_daily_wheel_v1',
  schema: dailySpinRow,
  isDone: (snapshot) => snapshot.alreadySpunToday,
  dayKey: ({ userId, spinDateUtc }) => `${userId}|${spinDateUtc}`,
}

type DailyWheelOptions = {
  readonly identity: PlayerIdentity
  /** Called after a spin, to reload the wallet. */
  readonly onSpun?: (snapshot: DailySpinSnapshot) => void
}

/** The daily spin of the signed-in player, once per UTC day. The backend draws the slot. */
export function useDailyWheel({ onSpun, identity }: DailyWheelOptions): DailyWheelState {
  const state = useDailyClaim(DAILY_WHEEL, identity, onSpun)
  return useMemo(() => {
    if (state.kind !== 'ready') return state
    const { snapshot } = state
    if (state.isClaiming) return { kind: 'spinning', snapshot }
    if (snapshot.alreadySpunToday) return { kind: 'claimed', snapshot }
    return { kind: 'available', snapshot, spin: state.claim }
  }, [state])
}
