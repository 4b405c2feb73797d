import { useEffect, useMemo } from 'react'
import * as v from 'valibot'
import type { ProductId } from '../../shell/product/product'
import { createLocalRecord, useLocalRecord } from '../../shell/storage/localRecord'
import { fetchPublicProfile } from '../profile/fetchPublicProfile'
import { memberId, useWhoPlays, whoPlays } from '../session/whoPlays'
import { CAREER_STATS, type CareerStats } from './careerStats'
import { DEFAULT_GAME } from './perGame'

const figures = v.fallback(v.object({ matchesPlayed: v.number(), matchesWon: v.number(), handsPlayed: v.number() }), {
  matchesPlayed: 0,
  matchesWon: 0,
  handsPlayed: 0,
})
const schema = v.object({ velmora304: figures, kestani29: figures })

/** What the player's account has counted, on whichever device; as it was last told. */
const accountCareer = createLocalRecord<v.InferOutput<typeof schema>>({
  key: 'velmora304.accountCareer.v1',
  schema,
  initial: () => v.parse(schema, {}),
})

const FRESH_MS = 15_000
let lastAsked = { userId: '', atMs: 0 }

/** Several parts of a page ask at once, and one answer serves them all. */
async function askAccount(userId: string): Promise<void> {
  if (lastAsked.userId === userId && Date.now() - lastAsked.atMs < FRESH_MS) return
  lastAsked = { userId, atMs: Date.now() }
  const answer = await fetchPublicProfile({ targetUserId: userId, refresh: true })
  if (answer.status !== 'ok') lastAsked = { userId: '', atMs: 0 }
  else if (memberId(whoPlays()) === userId) accountCareer.write(answer.profile.career)
}

export type Career = CareerStats & {
  /** Matches, wins and hands were counted on other devices, too; the rest only here. */
  readonly isAccounts: boolean
}

/**
 * The player's record in one game. The account knows matches, wins and hands of every device, this device also those
 * that the account was never told of: whichever has seen more matches is believed. All else is this device's own.
 */
export function useCareer(gameId: ProductId = DEFAULT_GAME): Career {
  const own = useLocalRecord(CAREER_STATS[gameId])
  const told = useLocalRecord(accountCareer)[gameId]
  const userId = memberId(useWhoPlays())
  const { matchesPlayed } = own

  // biome-ignore lint/correctness/useExhaustiveDependencies: each match that ends here is news for the account, too
  useEffect(() => {
    if (userId) void askAccount(userId)
  }, [userId, matchesPlayed])

  return useMemo(
    () =>
      told.matchesPlayed > own.matchesPlayed
        ? { ...own, ...told, handsPlayed: Math.max(own.handsPlayed, told.handsPlayed), isAccounts: true }
        : { ...own, isAccounts: false },
    [own, told],
  )
}
