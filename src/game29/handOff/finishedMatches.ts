import * as v from 'valibot'
import { accountMark } from '../../accounts/session/accountMark'
import { authStore } from '../../accounts/session/useAuth'
import { whoIsKnown } from '../../accounts/session/whoPlays'
import { isUnanswered } from '../../economy/rewards/matchRewardProcedures'
import { answerWithin } from '../../shell/backend/answerWithin'
import { callProcedure, type ProcedureResult } from '../../shell/backend/procedure'
import { createLocalRecord } from '../../shell/storage/localRecord'

const MOST_KEPT = 40

const points = v.pipe(v.number(), v.integer(), v.minValue(0), v.maxValue(10))
const matchSchema = v.object({
  /** The account's mark. */
  owner: v.string(),
  matchSeed: v.number(),
  /** The server's record of it; none where it could not be opened. */
  matchId: v.nullable(v.string()),
  winner: v.picklist(['A', 'B']),
  hands: v.number(),
  lifePoints: v.object({ A: points, B: points }),
})
type FinishedMatch = v.InferOutput<typeof matchSchema>

/** Those that the server has not heard of yet: without them leaderboard and replays would miss the match. */
const untold = createLocalRecord<readonly FinishedMatch[]>({
  key: 'kestani29.matches.untold.v1',
  of: 'device',
  schema: v.fallback(v.array(matchSchema), []),
  initial: () => [],
})

/** The seed of the match that was given up last: the server knows only that it has begun. */
export const leftMatch = createLocalRecord<number | null>({
  key: 'kestani29.matches.left.v2',
  schema: v.nullable(v.number()),
  initial: () => null,
})

const isOwnerHere = ({ owner }: FinishedMatch) => accountMark(authStore.getSnapshot().user?.id ?? '') === owner

const isSame = (a: FinishedMatch, b: FinishedMatch) => a.owner === b.owner && a.matchSeed === b.matchSeed

const replace = (match: FinishedMatch, by: readonly FinishedMatch[]) =>
  untold.update((kept) => [...kept.filter((other) => !isSame(other, match)), ...by].slice(-MOST_KEPT))

/** Begins the server's record of a match and answers its id. */
export function openServerMatch(matchSeed: number): Promise<ProcedureResult<string>> {
  const args = { p_mode: 'quick_match', p_seed: matchSeed, p_client_version: null, p_client_build: null }
  return callProcedure('kestani29_open_match_v1', args, v.pipe(v.string(), v.nonEmpty()), { answer: 'whole' })
}

/** The server counts a record once, however often it is closed. */
function closeServerMatch(matchId: string, { winner, hands, lifePoints }: FinishedMatch) {
  const args = {
    p_match_id: matchId,
    p_winner_team: winner,
    p_hands_played: hands,
    p_match_points_a: lifePoints.A,
    p_match_points_b: lifePoints.B,
  }
  return callProcedure('kestani29_close_match_v1', args, v.unknown(), { answer: 'whole' })
}

const mayAskAgain = (answer: ProcedureResult<unknown>) =>
  isUnanswered(answer) || (!answer.ok && answer.reason === 'signed-out')

async function tell(match: FinishedMatch): Promise<void> {
  let { matchId } = match
  if (matchId === null) {
    const opened = await openServerMatch(match.matchSeed)
    if (!opened.ok) {
      if (!mayAskAgain(opened)) replace(match, [])
      return
    }
    matchId = opened.value
    replace(match, [{ ...match, matchId }])
  }
  if (!isOwnerHere(match)) return
  if (!mayAskAgain(await closeServerMatch(matchId, match))) replace(match, [])
}

async function tellAll(): Promise<void> {
  for (const match of untold.read().filter(isOwnerHere)) await tell(match)
}

/** Tells the server of every match that this player has finished and it has not heard of; one tab at a time. */
export async function tellFinishedMatches(): Promise<void> {
  // Pages without a secure address have none.
  const locks: LockManager | null | undefined = navigator.locks
  await (locks ? locks.request('kestani29.matches.untold', tellAll) : tellAll())
}

/** Notes a match on the device first, so that neither a lost connection nor a closed page loses it. */
export function keepFinishedMatch(userId: string, match: Omit<FinishedMatch, 'owner'>): void {
  const kept = { ...match, owner: accountMark(userId) }
  replace(kept, [kept])
  // The account that played may still have to be confirmed.
  void whoIsKnown().then(tellFinishedMatches)
}

/**
 * Reports finished matches before a page reads the lists in which they count. On a slow connection the page does not
 * wait longer than this.
 */
export const reportBeforeReading = (): Promise<void> => answerWithin(3000, tellFinishedMatches()).catch(() => {})
