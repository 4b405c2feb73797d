import * as v from 'valibot'
import { hashAccountId } from '../../accounts/session/hashAccountId'
import { STORE_AD } from '../../economy/catalogues/adPlacements'
import { getBackendClient } from '../../shell/backend/backend'
import { withTimeout } from '../../shell/backend/withTimeout'
import { createLocalRecord } from '../../shell/storage/localRecord'

const numberColumn = (fallback: number) => v.fallback(v.number(), fallback)

const replySchema = v.object({
  /** `granted`, `daily_cap_reached`, `cooldown_active`, or another reason for no payout. */
  status: v.string(),
  coins_credited: numberColumn(STORE_AD.coins),
  grants_today: numberColumn(1),
  coins_balance: v.fallback(v.nullable(v.number()), null),
  daily_cap: numberColumn(STORE_AD.maxPerDay),
  /** Seconds until the server pays for another ad. */
  cooldown_seconds_remaining: v.fallback(v.optional(v.number()), undefined),
  reason: v.fallback(v.optional(v.string()), undefined),
})
export type AdVerifyReply = v.InferOutput<typeof replySchema>

/** Cooldown if the server's response contains none. */
export const DEFAULT_AD_COOLDOWN_SECONDS = 60 * STORE_AD.cooldownMinutes

const RESPONSE_TIMEOUT_MS = 15_000

const watchedAdSchema = v.object({
  transactionId: v.string(),
  adUnitId: v.string(),
  /** Omitted for the store's own ad. */
  placementId: v.optional(v.string()),
})
export type WatchedAd = v.InferOutput<typeof watchedAdSchema>

export type AdVerification =
  { readonly kind: 'answered'; readonly reply: AdVerifyReply } | { readonly kind: 'refused' | 'unreadable' }

/** Error texts for a failed verification. */
export const VERIFICATION_FAILURES = {
  refused: 'Verification failed. Tap retry.',
  unreadable: 'Verification returned no payload. Tap retry.',
} as const

/**
 * Ads that were watched to the end, but not yet confirmed by the server. They are stored, because the app may be closed
 * before the response arrives.
 */
const unconfirmedAds = createLocalRecord<Readonly<Record<string, WatchedAd>>>({
  key: 'velmora304.unconfirmedAds.v1',
  owner: 'device',
  schema: v.record(v.string(), watchedAdSchema),
  initial: () => ({}),
})
const adKey = (userId: string, placementId = 'store') => `${hashAccountId(userId)} ${placementId}`

/**
 * Returns an ad that the player has watched on this device without being paid. The next attempt verifies that ad
 * instead of showing a new one.
 */
export const unconfirmedAd = (userId: string, placementId?: string): WatchedAd | null =>
  unconfirmedAds.read()[adKey(userId, placementId)] ?? null

/**
 * Requests the server to verify a watched ad and credit its coins. Repeated requests credit them only once. Throws
 * without a backend, and after a timeout.
 */
export async function verifyRewardedAd(userId: string, watchedAd: WatchedAd): Promise<AdVerification> {
  const { transactionId, adUnitId, placementId } = watchedAd
  const key = adKey(userId, placementId)
  unconfirmedAds.update((ads) => ({ ...ads, [key]: watchedAd }))
  const body = { transactionId, adUnitId, ...(placementId && { placementId }) }
  const request = getBackendClient().functions.invoke<unknown>('admob_verify_rewarded_ad_v1', { body })
  const { data, error } = await withTimeout(RESPONSE_TIMEOUT_MS, request)
  if (error) return { kind: 'refused' }
  const parsed = v.safeParse(replySchema, data)
  if (!parsed.success) return { kind: 'unreadable' }
  unconfirmedAds.update(({ [key]: _, ...others }) => others)
  return { kind: 'answered', reply: parsed.output }
}
