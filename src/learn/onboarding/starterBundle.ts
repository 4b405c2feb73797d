import * as v from 'valibot'
import { currentIdentity, identityReady, isSamePlayer, signedInUserId } from '../../accounts/session/playerIdentity'
import { STARTER_BUNDLE_COINS, STARTER_BUNDLE_XP } from '../../economy/catalogues/prices'
import type { ProgressionBundle } from '../../economy/progression/progressionActions'
import { cancelExpectedCoins, expectCoins } from '../../economy/progression/walletCoinSync'
import { refreshSignedInWallet } from '../../economy/wallet/sharedWallets'
import { callProcedure, needsSignIn, type ProcedureClient } from '../../shell/backend/procedure'
import { readText, writeText } from '../../shell/storage/storage'
import { playerKey } from '../../shell/storage/storageNamespaces'
import { signedInBackend } from './onboardingReports'
import { onboardingErrorText } from './onboardingServer'

const STARTER_BUNDLE_CARD_BACK = 'back_crimson_lacquer'

const GRANTED_KEY = 'velmora304.onboarding.starterBundleGranted.v1'

/** Whether this player received the starter bundle on this device. Replaying the onboarding does not reset the flag. */
export const isStarterBundleGrantedLocally = () => readText(playerKey(GRANTED_KEY)) === '1'
const markStarterBundleGrantedLocally = () => void writeText(playerKey(GRANTED_KEY), '1')

const balance = v.fallback(v.nullable(v.pipe(v.number(), v.finite())), null)
const rowSchema = v.object({
  reason: v.fallback(v.nullable(v.string()), null),
  coins_balance_after: balance,
  xp_total_after: balance,
})

type GrantStatus = 'granted' | 'already_granted' | 'unauthenticated' | 'rpc_unavailable' | 'error'

export type OnboardingGrantResult = {
  readonly status: GrantStatus
  readonly row: v.InferOutput<typeof rowSchema> | null
  readonly errorMessage: string | null
}

const grantFailure = (status: GrantStatus, errorMessage: string | null): OnboardingGrantResult => ({
  status,
  row: null,
  errorMessage,
})

/** Asks the backend to add the starter bundle to the player's account, which happens only once. */
async function grantOnboardingCompletion(client: ProcedureClient): Promise<OnboardingGrantResult> {
  const result = await callProcedure('grant_onboarding_completion_v1', {}, rowSchema, { client })
  if (!result.ok) {
    if (result.reason === 'missing') return grantFailure('rpc_unavailable', null)
    if (result.reason === 'unreadable') return grantFailure('error', 'Grant response was empty')
    return grantFailure(needsSignIn(result.reason) ? 'unauthenticated' : 'error', onboardingErrorText(result.error))
  }
  const row = result.value
  const status = row.reason ?? 'granted'
  if (status === 'granted' || status === 'already_granted' || status === 'unauthenticated')
    return { status, row, errorMessage: null }
  // Newer versions of the backend may return error codes that this version does not know.
  return { status: 'error', row, errorMessage: onboardingErrorText({ message: '' }) }
}

type BundleGranter = { readonly grantBundle: (bundle: ProgressionBundle) => { readonly unlocked: readonly string[] } }

export type LocalStarterGrant = {
  readonly granted: boolean
  readonly unlockedItems: readonly string[]
  readonly coins: number
  readonly xp: number
}

const NO_GRANT: LocalStarterGrant = { granted: false, unlockedItems: [], coins: 0, xp: 0 }

/** Grants the starter bundle on this device, unless it was granted before. */
function grantLocalStarterBundle(progression: BundleGranter): LocalStarterGrant {
  if (isStarterBundleGrantedLocally()) return NO_GRANT
  const gift = { coins: STARTER_BUNDLE_COINS, xp: STARTER_BUNDLE_XP }
  const { unlocked } = progression.grantBundle({ ...gift, items: [STARTER_BUNDLE_CARD_BACK] })
  markStarterBundleGrantedLocally()
  return { granted: true, unlockedItems: unlocked, ...gift }
}

export type StarterBundleResult = LocalStarterGrant & {
  /**
   * Whether the backend (`server`) or this device (`local`) granted the bundle. The suffix `_already` means that the
   * player had received it before.
   */
  readonly source: 'server' | 'server_already' | 'local' | 'local_already'
  readonly coinsBalanceAfter: number | null
  readonly xpTotalAfter: number | null
  readonly serverStatus: 'not_configured' | GrantStatus
}

/**
 * Grants the starter bundle to the player's account and on this device, once each. The request continues if the player
 * leaves the page.
 */
export async function claimStarterBundle(progression: BundleGranter): Promise<StarterBundleResult> {
  await identityReady()
  const userId = signedInUserId(currentIdentity())
  const client = signedInBackend()
  // Both the account's wallet and this device add the coins of the bundle, but the displayed balance must include them
  // only once.
  if (userId) expectCoins(STARTER_BUNDLE_COINS)
  const server = client && (await grantOnboardingCompletion(client))
  if (userId && server?.status !== 'granted') cancelExpectedCoins()
  const rewardDetails = {
    coinsBalanceAfter: server?.row?.coins_balance_after ?? null,
    xpTotalAfter: server?.row?.xp_total_after ?? null,
    serverStatus: server?.status ?? 'not_configured',
  } as const
  if (!isSamePlayer(userId)) return { ...NO_GRANT, source: 'server', ...rewardDetails }
  if (server?.status === 'already_granted') {
    markStarterBundleGrantedLocally()
    return { ...NO_GRANT, source: 'server_already', ...rewardDetails }
  }
  const local = grantLocalStarterBundle(progression)
  const gift = { coins: STARTER_BUNDLE_COINS, xp: STARTER_BUNDLE_XP }
  if (server?.status === 'granted') {
    if (userId) refreshSignedInWallet(userId)
    return { granted: true, unlockedItems: local.unlockedItems, ...gift, source: 'server', ...rewardDetails }
  }
  return { ...local, source: local.granted ? 'local' : 'local_already', ...rewardDetails }
}

/** Transfers the starter bundle that a guest received on this device to the guest's new account. */
export async function grantStarterBundle(userId: string): Promise<void> {
  const client = signedInBackend()
  if (!client || !isStarterBundleGrantedLocally()) return
  expectCoins(STARTER_BUNDLE_COINS)
  const { status } = await grantOnboardingCompletion(client)
  if (status === 'granted') refreshSignedInWallet(userId)
  else cancelExpectedCoins()
}
