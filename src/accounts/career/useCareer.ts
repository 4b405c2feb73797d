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

/** What the player's account has counted, on whichever device; as it was last told, null before that. */
const accountCareer = createLocalRecord<readonly CareerRow[] | null>({
  key: 'velmora304.accountCareer.v1',
  schema: v.fallback(v.nullable(v.array(careerRow)), null),
  initial: () => null,
})

const FRESH_MS = 15_000
let lastAsked = { userId: '', atMs: 0 }

/** Several parts of a page ask at once, and one answer serves them all. */
async function askAccount(userId: string): Promise<void> {
  if (lastAsked.userId === userId && Date.now() - lastAsked.atMs < FRESH_MS) return
  lastAsked = { userId, atMs: Date.now() }
  const answer = await callProcedure('get_my_career_v1', {}, v.array(careerRow), { answer: 'whole' })
  if (!answer.ok) lastAsked = { userId: '', atMs: 0 }
  else if (memberId(whoPlays()) === userId) {
    accountCareer.write(answer.value)
    const { keepEarned } = await import('./keepEarned')
    // Somebody else may have come meanwhile.
    if (memberId(whoPlays()) === userId) answer.value.forEach(keepEarned)
  }
}

export type Career = CareerStats & {
  /** Matches, wins and hands were counted on other devices, too; the rest only here. */
  readonly isAccounts: boolean
  /** Somebody has counted: a new device doesn't know of the account's matches before it is told. */
  readonly isKnown: boolean
}

/**
 * The player's record in one game. The account knows matches, wins and hands of every device, this device also what was
 * played here before there was an account. Of other matches that the account has not been told of, only this device's
 * own count knows: whichever has seen more is believed. All else is this device's own.
 */
export function useCareer(gameId: ProductId = DEFAULT_GAME): Career {
  const own = useLocalRecord(CAREER_STATS[gameId])
  const counted = useLocalRecord(accountCareer)
  const told = counted?.find(({ game }) => game === gameId)
  const who = useWhoPlays()
  const userId = memberId(who)
  const { matchesPlayed } = own
  const isKnown = who.kind === 'guest' || counted !== null || matchesPlayed > 0

  // biome-ignore lint/correctness/useExhaustiveDependencies: each match that ends here is news for the account, too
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
