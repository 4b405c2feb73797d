import * as v from 'valibot'
import { authStore } from '../../accounts/session/authStore'
import { hashAccountId } from '../../accounts/session/hashAccountId'
import { needsSignIn, type ProcedureResult } from '../../shell/backend/procedure'
import { isFeatureEnabled } from '../../shell/flags/featureFlags'
import { createStore } from '../../shell/hooks/store'
import { createLocalRecord } from '../../shell/storage/localRecord'
import { grantPostponedLevelUp } from '../progression/paidLevels'
import { refreshSignedInWallet } from '../wallet/sharedWallets'
import { syncErrorText } from '../wallet/syncErrorText'
import {
  grantMatchReward,
  isRetryable,
  type MatchReport,
  type MatchRewardSnapshot,
  recordPlayerStats,
} from './matchRewardProcedures'
import { submitPendingXpClaims } from './progressXpClaims'

export type MatchClaimState =
  | { readonly kind: 'idle' }
  | { readonly kind: 'loading' }
  | { readonly kind: 'error'; readonly errorMessage: string }
  | { readonly kind: 'ineligible'; readonly reason: string }
  | { readonly kind: 'granted' | 'already'; readonly snapshot: MatchRewardSnapshot }

/** Maximum number of stored claims. The oldest ones are deleted first. */
const MAX_CLAIMS = 500
const RETRY_AFTER_MS = [2000, 5000, 15_000, 60_000] as const
/**
 * Maximum time to wait for the game server's report of a private match. Reports arrive sooner, except during an outage.
 */
const REPORT_DEADLINE_MS = 15 * 60_000
/** Maximum time for which an unpaid match holds up the XP of missions. Some rewards may fail on every attempt. */
const MAX_XP_DELAY_MS = 24 * 3_600_000

const claimSchema = v.object({
  /** Hash of the account id. */
  owner: v.string(),
  matchId: v.string(),
  mode: v.string(),
  outcome: v.picklist(['win', 'loss', 'draw']),
  matchType: v.string(),
  handsPlayed: v.number(),
  tableTier: v.optional(v.string()),
  /** True if the backend has decided on the reward, and only the statistics still have to be recorded. */
  answered: v.boolean(),
  /** Time of the first response in which the backend did not know the match. */
  unknownSinceMs: v.optional(v.number()),
  /** Missing in claims of some earlier versions. */
  claimedAtMs: v.optional(v.number()),
})
type Claim = v.InferOutput<typeof claimSchema>

/**
 * Claims that the server has not completed yet. They are stored across visits, and each belongs to one account. Claims
 * that only a newer version can read stay stored for it.
 */
const pendingClaims = createLocalRecord<readonly unknown[]>({
  key: 'velmora304.matchRewards.open.v1',
  owner: 'device',
  schema: v.array(v.unknown()),
  initial: () => [],
})
const isClaim = (value: unknown): value is Claim => v.is(claimSchema, value)

const IDLE_STATE: MatchClaimState = { kind: 'idle' }
const claimStates = createStore<ReadonlyMap<string, MatchClaimState>>(new Map())
/** Requests that are in progress, by claim. */
const claimsInProgress = new Map<string, Promise<boolean>>()
let retry: ReturnType<typeof setTimeout> | undefined
let failedAttempts = 0

const claimKey = ({ owner, matchId }: Pick<Claim, 'owner' | 'matchId'>) => `${owner} ${matchId}`

function publishState(claim: Claim, state: MatchClaimState) {
  claimStates.write(new Map(claimStates.read()).set(claimKey(claim), state))
}

function replace(claim: Claim, newClaims: readonly Claim[]) {
  pendingClaims.update((claims) =>
    [...claims.filter((other) => !isClaim(other) || claimKey(other) !== claimKey(claim)), ...newClaims].slice(
      -MAX_CLAIMS,
    ),
  )
}

/**
 * True if this account can claim rewards now. The backend always pays the signed-in player, so claims of other accounts
 * wait.
 */
function canClaimFor(userId: string): boolean {
  return isFeatureEnabled('economy_phase2') && authStore.getSnapshot().user?.id === userId
}

function toClaimState(result: ProcedureResult<MatchRewardSnapshot>): MatchClaimState {
  if (!result.ok) {
    if (result.reason === 'unreadable') return { kind: 'error', errorMessage: 'Match reward response was empty' }
    return { kind: 'error', errorMessage: syncErrorText(result, "Couldn't sync your match reward") }
  }
  const { reasonCode } = result.value
  if (reasonCode === 'GRANTED') return { kind: 'granted', snapshot: result.value }
  if (reasonCode === 'ALREADY_GRANTED') return { kind: 'already', snapshot: result.value }
  return { kind: 'ineligible', reason: reasonCode }
}

/**
 * Returns true if the backend does not know the players of a private match yet, because the game server has not
 * reported the result.
 */
const isUnknownMatch = ({ mode }: Claim, result: ProcedureResult<MatchRewardSnapshot>): boolean =>
  mode === 'private' && result.ok && result.value.reasonCode === 'NOT_IN_MATCH'

/** Returns true if the player has earned all rewards of this day. The claim is submitted again on another day. */
const isAboveDailyLimit = (claim: Claim): boolean => {
  const state = claimStates.read().get(claimKey(claim))
  return state?.kind === 'ineligible' && state.reason === 'DAILY_LIMIT'
}

function retryLater() {
  clearTimeout(retry)
  retry = setTimeout(retryNow, RETRY_AFTER_MS[Math.min(failedAttempts, RETRY_AFTER_MS.length - 1)])
  failedAttempts += 1
}

function retryNow() {
  clearTimeout(retry)
  retry = undefined
  const userId = authStore.getSnapshot().user?.id
  if (userId) void submitPendingClaims(userId)
}

if (typeof window !== 'undefined') window.addEventListener('online', retryNow)

/** Submits a claim, unless it is being submitted. Returns false if the backend has not decided on the reward yet. */
function submitClaim(userId: string, claim: Claim): Promise<boolean> {
  const key = claimKey(claim)
  const request = claimsInProgress.get(key) ?? requestReward(userId, claim).finally(() => claimsInProgress.delete(key))
  claimsInProgress.set(key, request)
  return request
}

/** Requests the reward, and then records the statistics. */
async function requestReward(userId: string, claim: Claim): Promise<boolean> {
  if (!canClaimFor(userId)) return true
  if (!claim.answered) {
    if (!claimStates.read().has(claimKey(claim))) publishState(claim, { kind: 'loading' })
    const result = await grantMatchReward(claim)
    const unknownSinceMs = isUnknownMatch(claim, result) ? (claim.unknownSinceMs ?? Date.now()) : undefined
    if (unknownSinceMs !== claim.unknownSinceMs) replace(claim, [{ ...claim, unknownSinceMs }])
    if (unknownSinceMs !== undefined && Date.now() - unknownSinceMs < REPORT_DEADLINE_MS) {
      publishState(claim, { kind: 'loading' })
      retryLater()
      return false
    }
    const state = toClaimState(result)
    publishState(claim, state)
    if (isRetryable(result)) {
      retryLater()
      return false
    }
    if (!result.ok) return true
    failedAttempts = 0
    // If the player has signed out meanwhile, the claim is submitted again after the next sign-in. Only then can the
    // rewards of a new level be added to this player's progress.
    if (!canClaimFor(userId)) return true
    refreshSignedInWallet(userId)
    if (isAboveDailyLimit(claim)) return true
    replace(claim, [{ ...claim, answered: true }])
    if (state.kind !== 'ineligible')
      grantPostponedLevelUp(claim.matchId, claim.outcome === 'win' ? 'win' : 'loss', result.value)
  }
  const countedProgress = await recordPlayerStats(claim)
  if (isRetryable(countedProgress)) retryLater()
  else if (countedProgress.ok || !needsSignIn(countedProgress.reason)) replace(claim, [])
  return true
}

/** Stores a claim for a finished match, and submits it until the server has responded. */
export function claimMatchReward(userId: string, match: MatchReport): void {
  const currentState = readMatchClaim(userId, match.matchId)
  const mayBeRetried = currentState.kind === 'ineligible' && currentState.reason === 'NOT_IN_MATCH'
  if (currentState.kind !== 'idle' && currentState.kind !== 'error' && !mayBeRetried) return
  const { matchId, mode, outcome, matchType, handsPlayed, tableTier } = match
  const report = { matchId, mode, outcome, matchType, handsPlayed, tableTier }
  const claim: Claim = { owner: hashAccountId(userId), ...report, answered: false, claimedAtMs: Date.now() }
  replace(claim, [claim])
  publishState(claim, { kind: 'loading' })
  void submitClaim(userId, claim)
}

/**
 * Submits all stored claims of this player, including those of earlier visits. After many matches without a connection,
 * claims above the daily limit stay stored for the next day.
 */
export async function submitPendingClaims(userId: string): Promise<void> {
  const claims = pendingClaims
    .read()
    .filter(isClaim)
    .filter(({ owner }) => owner === hashAccountId(userId))
  // The backend counts private matches and matches on the device separately.
  const groups = [true, false].map((isPrivate) => claims.filter(({ mode }) => (mode === 'private') === isPrivate))
  const areDecided = await Promise.all(groups.map((group) => submitUntilDailyLimit(userId, group)))
  // Only levels that a match has reached have a reward, so the XP of missions must not reach them first.
  if (areDecided.every(Boolean)) await submitPendingXpClaims(userId)
}

/** Returns false if the XP of missions has to wait for one of these matches. */
async function submitUntilDailyLimit(userId: string, claims: readonly Claim[]): Promise<boolean> {
  let areDecided = true
  for (const claim of claims) {
    const isDecided = await submitClaim(userId, claim)
    if (!isDecided && Date.now() - (claim.claimedAtMs ?? 0) < MAX_XP_DELAY_MS) areDecided = false
    if (isAboveDailyLimit(claim)) break
  }
  return areDecided
}

/** Whether a claim for this match is stored and will be retried automatically. */
export const isMatchClaimed = (userId: string, matchId: string): boolean =>
  pendingClaims
    .read()
    .some((claim) => isClaim(claim) && claimKey(claim) === claimKey({ owner: hashAccountId(userId), matchId }))

export const readMatchClaim = (userId: string, matchId: string): MatchClaimState =>
  claimStates.read().get(claimKey({ owner: hashAccountId(userId), matchId })) ?? IDLE_STATE

export const subscribeToMatchClaims = claimStates.subscribe
