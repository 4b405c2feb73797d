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
  /** The hash of the account's id. */
  owner: v.string(),
  matchSeed: v.number(),
  /** The id of the server's record; null if it could not be created. */
  matchId: v.nullable(v.string()),
  winner: v.picklist(['A', 'B']),
  hands: v.number(),
  lifePoints: v.object({ A: points, B: points }),
})
type FinishedMatch = v.InferOutput<typeof matchSchema>

/**
 * Finished matches that have not been reported to the server. Without them, the leaderboard and the replays would be
 * incomplete.
 */
const untold = createLocalRecord<readonly FinishedMatch[]>({
  key: 'kestani29.matches.untold.v1',
  of: 'device',
  schema: v.fallback(v.array(matchSchema), []),
  initial: () => [],
})

/** The seed of the last match that the player left before its end. For the server this match is still running. */
export const leftMatch = createLocalRecord<number | null>({
  key: 'kestani29.matches.left.v2',
  schema: v.nullable(v.number()),
  initial: () => null,
})

const isOwnerHere = ({ owner }: FinishedMatch) => accountMark(authStore.getSnapshot().user?.id ?? '') === owner

const isSame = (a: FinishedMatch, b: FinishedMatch) => a.owner === b.owner && a.matchSeed === b.matchSeed

const replace = (match: FinishedMatch, by: readonly FinishedMatch[]) =>
  untold.update((kept) => [...kept.filter((other) => !isSame(other, match)), ...by].slice(-MOST_KEPT))

/** Creates the server's record of a match and returns its id. */
export function openServerMatch(matchSeed: number): Promise<ProcedureResult<string>> {
  const args = { p_mode: 'quick_match', p_seed: matchSeed, p_client_version: null, p_client_build: null }
  return callProcedure('kestani29_open_match_v1', args, v.pipe(v.string(), v.nonEmpty()), { answer: 'whole' })
}

/** Tells the server how a match has ended. Repeated calls for the same match have no further effect. */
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

/** Reports all finished matches of this player. The lock prevents two tabs from reporting at the same time. */
export async function tellFinishedMatches(): Promise<void> {
  // Browsers support locks only on pages with HTTPS.
  const locks: LockManager | null | undefined = navigator.locks
  await (locks ? locks.request('kestani29.matches.untold', tellAll) : tellAll())
}

/**
 * Saves a finished match on the device before it is reported, so that it survives a lost connection or a closed page.
 */
export function keepFinishedMatch(userId: string, match: Omit<FinishedMatch, 'owner'>): void {
  const kept = { ...match, owner: accountMark(userId) }
  replace(kept, [kept])
  // The report waits until the session is confirmed.
  void whoIsKnown().then(tellFinishedMatches)
}

/**
 * Reports finished matches before a page loads the lists that contain them. Waits at most 3 seconds, so that pages are
 * not blocked by a slow connection.
 */
export const reportBeforeReading = (): Promise<void> => answerWithin(3000, tellFinishedMatches()).catch(() => {})
