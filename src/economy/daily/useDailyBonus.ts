import { useMemo } from 'react'
import * as v from 'valibot'
import type { WhoPlays } from '../../accounts/session/whoPlays'
import { balanceColumns, type DailyService, figure, truth, words } from './dailyService'
import { type DailyClaimState, useDailyClaim } from './useDailyClaim'

const dailyBonusRow = v.pipe(
  v.object({
    ...balanceColumns,
    user_id: words,
    claim_date_utc: words,
    can_claim: truth,
    already_claimed_today: truth,
    current_streak_day: figure(),
    next_streak_day: figure(1),
    coins_available: figure(),
    xp_available: figure(),
  }),
  v.transform((row) => ({
    userId: row.user_id,
    claimDateUtc: row.claim_date_utc,
    canClaim: row.can_claim,
    alreadyClaimedToday: row.already_claimed_today,
    /** Day of the last claim in the streak. */
    currentStreakDay: row.current_streak_day,
    /** Day and amounts of the next claim: today's before claiming, tomorrow's after it. */
    nextStreakDay: row.next_streak_day,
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
  readonly who: WhoPlays
  /** Called after a claim, to reload the wallet. */
  readonly onClaimed?: (snapshot: DailyBonusSnapshot) => void
}

/** The daily bonus of coins and XP, which signed-in players can claim once per UTC day. */
export function useDailyBonus({ onClaimed, who }: DailyBonusOptions): DailyBonusState {
  const state = useDailyClaim(DAILY_BONUS, who, onClaimed)
  return useMemo(() => {
    if (state.kind !== 'ready') return state
    const { snapshot, claim, isClaiming: claiming } = state
    if (snapshot.alreadyClaimedToday) return { kind: 'claimed', snapshot }
    return { kind: 'available', snapshot, claim, claiming }
  }, [state])
}
