import { useMemo } from 'react'
import * as v from 'valibot'
import type { PlayerIdentity } from '../../accounts/session/playerIdentity'
import { balanceColumns, booleanColumn, type DailyService, numberColumn, textColumn } from './dailyService'
import { type DailyClaimState, useDailyClaim } from './useDailyClaim'

const dailyBonusRow = v.pipe(
  v.object({
    ...balanceColumns,
    user_id: textColumn,
    claim_date_utc: textColumn,
    can_claim: booleanColumn,
    already_claimed_today: booleanColumn,
    current_streak_day: numberColumn(),
    next_streak_day: numberColumn(1),
    coins_available: numberColumn(),
    xp_available: numberColumn(),
  }),
  v.transform((row) => ({
    userId: row.user_id,
    claimDateUtc: row.claim_date_utc,
    canClaim: row.can_claim,
    alreadyClaimedToday: row.already_claimed_today,
    /** Day of the streak (1 to 7) that was claimed last; 0 if there is no current streak. */
    currentStreakDay: row.current_streak_day,
    /** Day of the streak (1 to 7) that the next claim will pay. */
    nextStreakDay: row.next_streak_day,
    /** Coins of the next claim. */
    coinsAvailable: row.coins_available,
    xpAvailable: row.xp_available,
    coinsBalance: row.coins_balance,
    gemsBalance: row.gems_balance,
    xpTotal: row.xp_total,
    trophiesBalance: row.trophies_balance,
  })),
)

export type DailyBonusSnapshot = Readonly<v.InferOutput<typeof dailyBonusRow>>

export type DailyBonusState =
  | Exclude<DailyClaimState<DailyBonusSnapshot>, { kind: 'ready' }>
  | { readonly kind: 'claimed'; readonly snapshot: DailyBonusSnapshot }
  | {
      readonly kind: 'available'
      readonly snapshot: DailyBonusSnapshot
      readonly claim: () => void
      readonly claiming: boolean
    }

const DAILY_BONUS: DailyService<DailyBonusSnapshot> = {
  name: 'Daily Bonus',
  statusProcedure: 'get_daily_claim_status_v1',
  claimProcedure: 'claim_daily_bonus_v1',
  schema: dailyBonusRow,
  isDone: (snapshot) => snapshot.alreadyClaimedToday,
  dayKey: ({ userId, claimDateUtc }) => `${userId}|${claimDateUtc}`,
}

type DailyBonusOptions = {
  readonly identity: PlayerIdentity
  /** Called after a claim, to reload the wallet. */
  readonly onClaimed?: (snapshot: DailyBonusSnapshot) => void
}

/** The daily bonus of coins and XP, which signed-in players can claim once per UTC day. */
export function useDailyBonus({ onClaimed, identity }: DailyBonusOptions): DailyBonusState {
  const state = useDailyClaim(DAILY_BONUS, identity, onClaimed)
  return useMemo(() => {
    if (state.kind !== 'ready') return state
    const { snapshot, claim, isClaiming: claiming } = state
    if (snapshot.alreadyClaimedToday) return { kind: 'claimed', snapshot }
    return { kind: 'available', snapshot, claim, claiming }
  }, [state])
}
