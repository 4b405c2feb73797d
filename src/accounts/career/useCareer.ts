import { useEffect, useMemo } from 'react'
import * as v from 'valibot'
import { callProcedure } from '../../shell/backend/procedure'
import { useRetryOnReconnect } from '../../shell/backend/useRetryOnReconnect'
import type { ProductId } from '../../shell/product/product'
import { createLocalRecord, useLocalRecord } from '../../shell/storage/localRecord'
import { isSamePlayer, signedInUserId, useIdentity } from '../session/playerIdentity'
import { CAREER_STATS, type CareerStats } from './careerStats'
import { DEFAULT_GAME } from './recordPerGame'

const careerRow = v.object({
  game: v.picklist(['velmora304', 'kestani29']),
  matches_played: v.number(),
  matches_won: v.number(),
  hands_played: v.number(),
})
type CareerRow = v.InferOutput<typeof careerRow>

/** The account's totals from all devices, as last loaded. Null before the first response. */
const accountCareer = createLocalRecord<readonly CareerRow[] | null>({
  key: 'velmora304.accountCareer.v1',
  schema: v.fallback(v.nullable(v.array(careerRow)), null),
  initial: () => null,
})

const CACHE_MS = 15_000
let lastFetch = { userId: '', atMs: 0 }

/** Loads the account's totals. Several components call this function at the same time and share one request. */
async function fetchAccountCareer(userId: string): Promise<void> {
  if (lastFetch.userId === userId && Date.now() - lastFetch.atMs < CACHE_MS) return
  lastFetch = { userId, atMs: Date.now() }
  const result = await callProcedure('get_my_career_v1', {}, v.array(careerRow), { resultShape: 'whole' })
  if (!result.ok) lastFetch = { userId: '', atMs: 0 }
  else if (isSamePlayer(userId)) {
    accountCareer.write(result.value)
    const { unlockEarnedAchievements } = await import('./unlockEarned')
    // Another player may have signed in while the module was loading.
    if (isSamePlayer(userId)) {
      result.value.forEach(unlockEarnedAchievements)
      reportKestaniHands(result.value)
    }
  }
}

/**
 * The level of 29 depends on the number of hands. Only the device counts those of matches that the player has left, so
 * it reports a number that is higher than the account's. Otherwise, other devices would show a lower level.
 */
function reportKestaniHands(accountTotals: readonly CareerRow[]): void {
  const { handsPlayed, guestHands } = CAREER_STATS.kestani29.read()
  const hands = handsPlayed - guestHands
  const accountHands = accountTotals.find(({ game }) => game === 'kestani29')?.hands_played ?? 0
  if (hands > accountHands) void callProcedure('kestani29_count_hands_v1', { p_hands: hands }, v.unknown())
}

export type Career = CareerStats & {
  /**
   * True if the numbers of matches, wins and hands include those from other devices. All other counters are from this
   * device only.
   */
  readonly includesOtherDevices: boolean
  /** False on a new device until the account's totals are loaded. */
  readonly isKnown: boolean
}

/**
 * Returns the player's totals in one game. Matches, wins and hands come from the account, plus the matches that the
 * player played as a guest before creating it. If this device has counted more matches than the account, the device's
 * numbers are used. All other counters exist on this device only.
 */
export function useCareer(gameId: ProductId = DEFAULT_GAME): Career {
  const deviceStats = useLocalRecord(CAREER_STATS[gameId])
  const allTotals = useLocalRecord(accountCareer)
  const accountTotals = allTotals?.find(({ game }) => game === gameId)
  const identity = useIdentity()
  const userId = signedInUserId(identity)
  const { matchesPlayed } = deviceStats
  const isKnown = identity.kind === 'guest' || allTotals !== null || matchesPlayed > 0

  // biome-ignore lint/correctness/useExhaustiveDependencies: reloads after each match
  useEffect(() => {
    if (userId) void fetchAccountCareer(userId)
  }, [userId, matchesPlayed])
  useRetryOnReconnect(userId !== null && allTotals === null, () => userId && void fetchAccountCareer(userId))

  return useMemo(() => {
    const matchCount = (accountTotals?.matches_played ?? 0) + deviceStats.guestMatches
    const handsPlayed = Math.max(deviceStats.handsPlayed, (accountTotals?.hands_played ?? 0) + deviceStats.guestHands)
    if (!accountTotals || matchCount <= deviceStats.matchesPlayed)
      return { ...deviceStats, handsPlayed, includesOtherDevices: false, isKnown }
    return {
      ...deviceStats,
      matchesPlayed: matchCount,
      matchesWon: accountTotals.matches_won + deviceStats.guestWins,
      handsPlayed,
      includesOtherDevices: true,
      isKnown,
    }
  }, [deviceStats, accountTotals, isKnown])
}
