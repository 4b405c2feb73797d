import * as v from 'valibot'
import { authStore } from '../../accounts/session/authStore'
import { hashAccountId } from '../../accounts/session/hashAccountId'
import { identityReady } from '../../accounts/session/playerIdentity'
import { isRetryable } from '../../economy/rewards/matchRewardProcedures'
import { callProcedure, type ProcedureResult } from '../../shell/backend/procedure'
import { withTimeout } from '../../shell/backend/withTimeout'
import { createLocalRecord } from '../../shell/storage/localRecord'
import { withLock } from '../../shell/storage/withLock'

const MAX_STORED_MATCHES = 40

const lifePointsSchema = v.pipe(v.number(), v.integer(), v.minValue(0), v.maxValue(10))
const matchSchema = v.object({
  /** The hash of the account's id. */
  owner: v.string(),
  matchSeed: v.number(),
  /** The id of the match's record on the server; null if there is no record yet. */
  matchId: v.nullable(v.string()),
  winner: v.picklist(['A', 'B']),
  hands: v.number(),
  lifePoints: v.object({ A: lifePointsSchema, B: lifePointsSchema }),
})
type FinishedMatch = v.InferOutput<typeof matchSchema>

/**
 * Finished matches that have not been reported to the server. Without them, the leaderboard and the replays would be
 * incomplete. Matches that a newer version of the app has saved in another format are kept.
 */
const unreportedMatches = createLocalRecord<readonly unknown[]>({
  key: 'kestani29.matches.untold.v1',
  owner: 'device',
  schema: v.array(v.unknown()),
  initial: () => [],
})
const isFinishedMatch = (value: unknown): value is FinishedMatch => v.is(matchSchema, value)

/** The seed of the last match that the player left before its end. For the server this match is still running. */
export const abandonedMatch = createLocalRecord<number | null>({
  key: 'kestani29.matches.left.v2',
  schema: v.nullable(v.number()),
  initial: () => null,
})

const belongsToCurrentUser = ({ owner }: FinishedMatch) =>
  hashAccountId(authStore.getSnapshot().user?.id ?? '') === owner

const isSameMatch = (a: FinishedMatch, b: FinishedMatch) => a.owner === b.owner && a.matchSeed === b.matchSeed

const replaceStoredMatch = (match: FinishedMatch, replacements: readonly FinishedMatch[]) =>
  unreportedMatches.update((storedMatches) =>
    [
      ...storedMatches.filter((storedMatch) => !isFinishedMatch(storedMatch) || !isSameMatch(storedMatch, match)),
      ...replacements,
    ].slice(-MAX_STORED_MATCHES),
  )

/** Creates the server's record of a match and returns its id. */
export function openServerMatch(matchSeed: number): Promise<ProcedureResult<string>> {
  const args = { p_mode: 'quick_match', p_seed: matchSeed, p_client_version: null, p_client_build: null }
  return callProcedure('kestani29_open_match_v1', args, v.pipe(v.string(), v.nonEmpty()), { resultShape: 'whole' })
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
  return callProcedure('kestani29_close_match_v1', args, v.unknown(), { resultShape: 'whole' })
}

const canRetry = (result: ProcedureResult<unknown>) =>
  isRetryable(result) ||
  (!result.ok && (result.reason === 'signed-out' || result.error.message === 'not authenticated'))

async function reportMatch(match: FinishedMatch): Promise<void> {
  let { matchId } = match
  if (matchId === null) {
    const serverMatch = await openServerMatch(match.matchSeed)
    if (!serverMatch.ok) {
      if (!canRetry(serverMatch)) replaceStoredMatch(match, [])
      return
    }
    matchId = serverMatch.value
    replaceStoredMatch(match, [{ ...match, matchId }])
  }
  if (!belongsToCurrentUser(match)) return
  if (!canRetry(await closeServerMatch(matchId, match))) replaceStoredMatch(match, [])
}

async function reportAll(): Promise<void> {
  // The account is checked before each report, because the player may have signed out during the previous one.
  for (const match of unreportedMatches.read().filter(isFinishedMatch))
    if (belongsToCurrentUser(match)) await reportMatch(match)
}

let lastReport = Promise.resolve()

/**
 * Reports all finished matches of this player. The lock prevents two tabs from reporting at the same time. Calls in this
 * tab also wait for each other, because some browsers have no locks.
 */
export function reportFinishedMatches(): Promise<void> {
  const report = () => withLock('kestani29.matches.untold', reportAll)
  lastReport = lastReport.then(report, report)
  return lastReport
}

/**
 * Saves a finished match on the device before it is reported, so that it survives a lost connection or a closed page.
 */
export function saveFinishedMatch(userId: string, match: Omit<FinishedMatch, 'owner'>): void {
  const finishedMatch = { ...match, owner: hashAccountId(userId) }
  replaceStoredMatch(finishedMatch, [finishedMatch])
  // Matches cannot be reported before the session is confirmed.
  void identityReady().then(reportFinishedMatches)
}

/**
 * Reports finished matches before a page loads the lists that contain them. Waits at most 3 seconds, so that pages are
 * not blocked by a slow connection.
 */
export const reportBeforeLoading = (): Promise<void> => withTimeout(3000, reportFinishedMatches()).catch(() => {})
