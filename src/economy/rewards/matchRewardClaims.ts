import * as v from 'valibot'
import { accountMark } from '../../accounts/session/accountMark'
import { authStore } from '../../accounts/session/useAuth'
import { needsSignIn, type ProcedureResult } from '../../shell/backend/procedure'
import { isFeatureEnabled } from '../../shell/flags/featureFlags'
import { createLocalRecord } from '../../shell/storage/localRecord'
import { payLevel } from '../progression/levelReward'
import { expectNothingInWallet } from '../progression/walletCoinSync'
import { refreshSignedInWallet } from '../wallet/sharedWallets'
import { syncErrorText } from '../wallet/syncErrorText'
import {
  grantMatchReward,
  isUnanswered,
  type MatchReport,
  type MatchRewardSnapshot,
  recordPlayerStats,
} from './matchRewardProcedures'

export type MatchClaimState =
  | { readonly kind: 'idle' }
  | { readonly kind: 'loading' }
  | { readonly kind: 'error'; readonly errorMessage: string }
  | { readonly kind: 'ineligible'; readonly reason: string }
  | { readonly kind: 'granted' | 'already'; readonly snapshot: MatchRewardSnapshot }

const KEPT_FOR_MS = 30 * 24 * 3600_000
const RETRY_AFTER_MS = [2000, 5000, 15_000, 60_000] as const
/**
 * Maximum time to wait for the game server's report of a private match. Reports arrive sooner, except during an outage.
 */
const REPORTED_WITHIN_MS = 15 * 60_000

const claimSchema = v.object({
  /** Hash of the account id. */
  owner: v.string(),
  matchId: v.string(),
  mode: v.string(),
  outcome: v.picklist(['win', 'loss', 'draw']),
  matchType: v.string(),
  handsPlayed: v.number(),
  tableTier: v.optional(v.string()),
  /** True if the reward was decided, and only the statistics are missing. */
  answered: v.boolean(),
  claimedAtMs: v.number(),
  /** Time of the first response in which the backend did not know the match. */
  unknownSinceMs: v.optional(v.number()),
})
type Claim = v.InferOutput<typeof claimSchema>

/** Claims that the server has not completed yet. They are stored across visits, and each belongs to one account. */
const openClaims = createLocalRecord<readonly Claim[]>({
  key: 'velmora304.matchRewards.open.v1',
  of: 'device',
  schema: v.pipe(
    v.array(v.unknown()),
    v.transform((stored) =>
      stored.flatMap((value) => {
        const claim = v.safeParse(claimSchema, value)
        return claim.success ? [claim.output] : []
      }),
    ),
  ),
  initial: () => [],
})

const IDLE: MatchClaimState = { kind: 'idle' }
const states = new Map<string, MatchClaimState>()
const listeners = new Set<() => void>()
const underWay = new Set<string>()
let retry: ReturnType<typeof setTimeout> | undefined
let failures = 0

const keyOf = ({ owner, matchId }: Pick<Claim, 'owner' | 'matchId'>) => `${owner} ${matchId}`

function show(claim: Claim, state: MatchClaimState) {
  states.set(keyOf(claim), state)
  for (const listener of [...listeners]) listener()
}

function replace(claim: Claim, by: readonly Claim[]) {
  openClaims.update((claims) => [...claims.filter((other) => keyOf(other) !== keyOf(claim)), ...by])
}

/** The backend always pays the signed-in player, so a claim waits until its owner is signed in. */
function mayAskFor(userId: string): boolean {
  return isFeatureEnabled('economy_phase2') && authStore.getSnapshot().user?.id === userId
}

function stateOf(answer: ProcedureResult<MatchRewardSnapshot>): MatchClaimState {
  if (!answer.ok) {
    if (answer.reason === 'unreadable') return { kind: 'error', errorMessage: 'Match reward response was empty' }
    return { kind: 'error', errorMessage: syncErrorText(answer, "Couldn't sync your match reward") }
  }
  const { reasonCode } = answer.value
  if (reasonCode === 'GRANTED') return { kind: 'granted', snapshot: answer.value }
  if (reasonCode === 'ALREADY_GRANTED') return { kind: 'already', snapshot: answer.value }
  return { kind: 'ineligible', reason: reasonCode }
}

/**
 * Returns true if the backend does not know the players of a private match yet, because the game server has not
 * reported the result.
 */
const isUnheardOf = ({ mode }: Claim, answer: ProcedureResult<MatchRewardSnapshot>): boolean =>
  mode === 'private' && answer.ok && answer.value.reasonCode === 'NOT_IN_MATCH'

function retryLater() {
  clearTimeout(retry)
  retry = setTimeout(retryNow, RETRY_AFTER_MS[Math.min(failures, RETRY_AFTER_MS.length - 1)])
  failures += 1
}

function retryNow() {
  clearTimeout(retry)
  retry = undefined
  const userId = authStore.getSnapshot().user?.id
  if (userId) collectOpenMatchRewards(userId)
}

if (typeof window !== 'undefined') window.addEventListener('online', () => retry !== undefined && retryNow())

/** Submits a claim: first requests the reward, then records the statistics. */
async function settle(userId: string, claim: Claim): Promise<void> {
  const key = keyOf(claim)
  if (underWay.has(key) || !mayAskFor(userId)) return
  underWay.add(key)
  try {
    if (!claim.answered) {
      if (!states.has(key)) show(claim, { kind: 'loading' })
      const answer = await grantMatchReward(claim)
      const unknownSinceMs = isUnheardOf(claim, answer) ? (claim.unknownSinceMs ?? Date.now()) : undefined
      if (unknownSinceMs !== claim.unknownSinceMs) replace(claim, [{ ...claim, unknownSinceMs }])
      if (unknownSinceMs !== undefined && Date.now() - unknownSinceMs < REPORTED_WITHIN_MS) {
        show(claim, { kind: 'loading' })
        retryLater()
        return
      }
      show(claim, stateOf(answer))
      if (isUnanswered(answer)) retryLater()
      if (!answer.ok) return
      failures = 0
      replace(claim, [{ ...claim, answered: true }])
      const isPaid = stateOf(answer).kind !== 'ineligible'
      if (!isPaid) expectNothingInWallet()
      refreshSignedInWallet(userId)
      if (!mayAskFor(userId)) return
      if (isPaid) payLevel(claim.matchId, claim.outcome === 'win' ? 'win' : 'loss', answer.value)
    }
    const counted = await recordPlayerStats(claim)
    if (isUnanswered(counted)) retryLater()
    else if (counted.ok || !needsSignIn(counted.reason)) replace(claim, [])
  } finally {
    underWay.delete(key)
  }
}

/** Stores a claim for a finished match, and submits it until the server has responded. */
export function claimMatchReward(userId: string, match: MatchReport): void {
  const known = readMatchClaim(userId, match.matchId)
  const mayBeKnownByNow = known.kind === 'ineligible' && known.reason === 'NOT_IN_MATCH'
  if (known.kind !== 'idle' && known.kind !== 'error' && !mayBeKnownByNow) return
  const { matchId, mode, outcome, matchType, handsPlayed, tableTier } = match
  const report = { matchId, mode, outcome, matchType, handsPlayed, tableTier }
  const claim: Claim = { owner: accountMark(userId), ...report, answered: false, claimedAtMs: Date.now() }
  replace(claim, [claim])
  show(claim, { kind: 'loading' })
  void settle(userId, claim)
}

/** Submits all stored claims of this player, including those of earlier visits. */
export function collectOpenMatchRewards(userId: string): void {
  const oldest = Date.now() - KEPT_FOR_MS
  for (const claim of openClaims.read()) {
    if (claim.claimedAtMs < oldest) replace(claim, [])
    else if (claim.owner === accountMark(userId)) void settle(userId, claim)
  }
}

/** Whether a claim for this match is stored and will be retried automatically. */
export const isMatchClaimed = (userId: string, matchId: string): boolean =>
  openClaims.read().some((claim) => keyOf(claim) === keyOf({ owner: accountMark(userId), matchId }))

export const readMatchClaim = (userId: string, matchId: string): MatchClaimState =>
  states.get(keyOf({ owner: accountMark(userId), matchId })) ?? IDLE

export function subscribeToMatchClaims(listener: () => void): () => void {
  listeners.add(listener)
  return () => listeners.delete(listener)
}
