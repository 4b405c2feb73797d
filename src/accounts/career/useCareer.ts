import { useEffect, useMemo } from 'react'
import * as v from 'valibot'
import { callProcedure } from '../../shell/backend/procedure'
import { useAskAgain } from '../../shell/backend/useAskAgain'
import type { ProductId } from '../../shell/product/product'
import { createLocalRecord, useLocalRecord } from '../../shell/storage/localRecord'
import { memberId, useWhoPlays, whoPlays } from '../session/whoPlays'
import { CAREER_STATS, type CareerStats } from './careerStats'
import { DEFAULT_GAME } from './perGame'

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

const FRESH_MS = 15_000
let lastAsked = { userId: '', atMs: 0 }

/** Loads the account's totals. Several components call this function at the same time and share one request. */
async function askAccount(userId: string): Promise<void> {
  if (lastAsked.userId === userId && Date.now() - lastAsked.atMs < FRESH_MS) return
  lastAsked = { userId, atMs: Date.now() }
  const answer = await callProcedure('get_my_career_v1', {}, v.array(careerRow), { answer: 'whole' })
  if (!answer.ok) lastAsked = { userId: '', atMs: 0 }
  else if (memberId(whoPlays()) === userId) {
    accountCareer.write(answer.value)
    const { keepEarned } = await import('./keepEarned')
    // Another player may have signed in while the module was loading.
    if (memberId(whoPlays()) === userId) answer.value.forEach(keepEarned)
  }
}

export type Career = CareerStats & {
  /** True if matches, wins and hands include other devices. All other counters are from this device only. */
  readonly isAccounts: boolean
  /** False on a new device until the account's totals are loaded. */
  readonly isKnown: boolean
}

/**
 * Returns the player's totals in one game. Matches, wins and hands come from the account, plus the matches that the
 * player played as a guest before creating it. If this device has counted more matches than the account, the device's
 * numbers are used. All other counters exist on this device only.
 */
export function useCareer(gameId: ProductId = DEFAULT_GAME): Career {
  const own = useLocalRecord(CAREER_STATS[gameId])
  const counted = useLocalRecord(accountCareer)
  const told = counted?.find(({ game }) => game === gameId)
  const who = useWhoPlays()
  const userId = memberId(who)
  const { matchesPlayed } = own
  const isKnown = who.kind === 'guest' || counted !== null || matchesPlayed > 0

  // biome-ignore lint/correctness/useExhaustiveDependencies: reloads after each match
  useEffect(() => {
    if (userId) void askAccount(userId)
  }, [userId, matchesPlayed])
  useAskAgain(userId !== null && counted === null, () => userId && void askAccount(userId))

  return useMemo(() => {
    const played = (told?.matches_played ?? 0) + own.guestMatches
    if (!told || played <= own.matchesPlayed) return { ...own, isAccounts: false, isKnown }
    return {
      ...own,
      matchesPlayed: played,
      matchesWon: told.matches_won + own.guestWins,
      handsPlayed: Math.max(own.handsPlayed, told.hands_played + own.guestHands),
      isAccounts: true,
      isKnown,
    }
  }, [own, told, isKnown])
}
