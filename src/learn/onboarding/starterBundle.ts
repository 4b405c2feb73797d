import * as v from 'valibot'
import { currentIdentity, identityReady, isSamePlayer, ownerId } from '../../accounts/session/playerIdentity'
import { STARTER_BUNDLE_COINS, STARTER_BUNDLE_XP } from '../../economy/catalogues/prices'
import type { ProgressionBundle } from '../../economy/progression/progressionActions'
import { expectCoins } from '../../economy/progression/walletCoinSync'
import { refreshSignedInWallet } from '../../economy/wallet/sharedWallets'
import { callProcedure, needsSignIn, type ProcedureClient } from '../../shell/backend/procedure'
import { onReconnectOrReturn } from '../../shell/device/onReconnectOrReturn'
import { isFeatureEnabled } from '../../shell/flags/featureFlags'
import { readText, writeText } from '../../shell/storage/storage'
import { playerKey } from '../../shell/storage/storageNamespaces'
import { signedInBackend } from './onboardingReports'
import { onboardingErrorText } from './onboardingServer'

const STARTER_BUNDLE_CARD_BACK = 'back_crimson_lacquer'

/**
 * "1" if this device has added the starter bundle to its balance. "due" if the player has earned it, but the account has
 * not confirmed the payment yet, and "paid" if it has. Replaying the onboarding does not reset this.
 */
const GRANTED_KEY = 'velmora304.onboarding.starterBundleGranted.v1'
const readBundleStatus = () => readText(playerKey(GRANTED_KEY))
const saveBundleStatus = (status: '1' | 'due' | 'paid') => void writeText(playerKey(GRANTED_KEY), status)

export const isStarterBundleGrantedLocally = () => ['1', 'paid'].includes(readBundleStatus() ?? '')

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
  saveBundleStatus('1')
  return { granted: true, unlockedItems: unlocked, ...gift }
}

export type StarterBundleResult = LocalStarterGrant & {
  /**
   * Whether the backend (`server`) or this device (`local`) grants the bundle. The suffix `_already` means that the
   * player had received it before.
   */
  readonly source: 'server' | 'server_already' | 'local' | 'local_already'
  readonly coinsBalanceAfter: number | null
  readonly xpTotalAfter: number | null
  readonly serverStatus: 'not_configured' | GrantStatus
}

/**
 * Requests the bundle for the player's account, whose wallet then contains the coins and XP. After a failed request,
 * this is repeated once the connection is back, and on the next visit.
 */
async function requestForAccount(userId: string): Promise<OnboardingGrantResult | undefined> {
  const client = isSamePlayer(userId) ? signedInBackend() : undefined
  const result = client && (await grantOnboardingCompletion(client))
  if (!result || !isSamePlayer(userId)) return
  if (result.status === 'granted' || result.status === 'already_granted') {
    saveBundleStatus('paid')
    refreshSignedInWallet(userId)
  } else {
    const stop = onReconnectOrReturn(() => {
      stop()
      void requestForAccount(userId)
    })
  }
  return result
}

/** Grants the starter bundle once: to the player's account, or to a guest on this device. */
export async function claimStarterBundle(progression: BundleGranter): Promise<StarterBundleResult> {
  const userId = isFeatureEnabled('economy_phase2') ? ownerId(currentIdentity()) : null
  if (!userId || isStarterBundleGrantedLocally()) {
    const local = grantLocalStarterBundle(progression)
    const source = local.granted ? 'local' : 'local_already'
    return { ...local, source, coinsBalanceAfter: null, xpTotalAfter: null, serverStatus: 'not_configured' }
  }
  // Stored before the first wait, so that a reload loses nothing.
  saveBundleStatus('due')
  const { unlocked } = progression.grantBundle({ items: [STARTER_BUNDLE_CARD_BACK] })
  await identityReady()
  const server = await requestForAccount(userId)
  const result = {
    source: server?.status === 'already_granted' ? 'server_already' : 'server',
    coinsBalanceAfter: server?.row?.coins_balance_after ?? null,
    xpTotalAfter: server?.row?.xp_total_after ?? null,
    serverStatus: server?.status ?? 'not_configured',
  } as const
  if (server?.status !== 'granted') return { ...NO_GRANT, ...result }
  return { granted: true, unlockedItems: unlocked, coins: STARTER_BUNDLE_COINS, xp: STARTER_BUNDLE_XP, ...result }
}

/**
 * Requests a starter bundle that the player has earned, but that the account has not received yet: an earlier request
 * was lost, or the player was a guest.
 */
export async function grantStarterBundle(userId: string): Promise<void> {
  if (!isSamePlayer(userId)) return
  const status = readBundleStatus()
  // The bundle may have been paid since the backend was asked for the missing ones.
  if (status === null || status === 'paid') return
  if (status === '1') {
    // The device's balance contains the guest's coins already, and must not gain them again from the account's wallet.
    expectCoins(STARTER_BUNDLE_COINS)
    saveBundleStatus('due')
  }
  await requestForAccount(userId)
}
