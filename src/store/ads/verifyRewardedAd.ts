import * as v from 'valibot'
import { STORE_AD } from '../../economy/catalogues/adPlacements'
import { answerWithin } from '../../shell/backend/answerWithin'
import { getBackendClient } from '../../shell/backend/backend'

const figure = (missing: number) => v.fallback(v.number(), missing)

const replySchema = v.object({
  /** `granted`, `daily_cap_reached`, `cooldown_active` or why nothing is paid. */
  status: v.string(),
  coins_credited: figure(STORE_AD.coins),
  grants_today: figure(1),
  coins_balance: v.fallback(v.nullable(v.number()), null),
  daily_cap: figure(STORE_AD.maxPerDay),
  /** Until the next ad is paid, also after a grant. */
  cooldown_seconds_remaining: v.fallback(v.optional(v.number()), undefined),
  reason: v.fallback(v.optional(v.string()), undefined),
})
export type AdVerifyReply = v.InferOutput<typeof replySchema>

/** How long an ad has to wait when the server does not say. */
export const DEFAULT_AD_COOLDOWN_SECONDS = 60 * STORE_AD.cooldownMinutes

const ANSWER_MS = 15_000

export interface WatchedAd {
  readonly transactionId: string
  readonly adUnitId: string
  /** Left out by the store's own card. */
  readonly placementId?: string
}

export type AdVerification =
  { readonly kind: 'answered'; readonly reply: AdVerifyReply } | { readonly kind: 'refused' | 'unreadable' }

/** What a player reads when the server's answer is not to be had. */
export const VERIFICATION_FAILURES = {
  refused: 'Verification failed. Tap retry.',
  unreadable: 'Verification returned no payload. Tap retry.',
} as const

/** Has the server check a watched ad and credit its coins. Throws when there is no backend, or no answer in time. */
export async function verifyRewardedAd({ transactionId, adUnitId, placementId }: WatchedAd): Promise<AdVerification> {
  const body = { transactionId, adUnitId, ...(placementId && { placementId }) }
  const verifying = getBackendClient().functions.invoke<unknown>('admob_verify_rewarded_ad_v1', { body })
  const { data, error } = await answerWithin(ANSWER_MS, verifying)
  if (error) return { kind: 'refused' }
  const parsed = v.safeParse(replySchema, data)
  return parsed.success ? { kind: 'answered', reply: parsed.output } : { kind: 'unreadable' }
}
