import * as v from 'valibot'
import { isFeatureEnabled } from '../../shell/flags/featureFlags'
import { createLocalRecord } from '../../shell/storage/localRecord'
import { type AdMobBridge, getAdMobBridge } from './adMobBridge'
import { mayServeInterstitial } from './adServeConfig'
import { utcDayKey } from './placementCaps'

export const INTERSTITIAL_WARMUP_MATCHES = 2
export const INTERSTITIAL_DAILY_CAP = 8
export const INTERSTITIAL_COOLDOWN_MS = 300_000

const count = v.fallback(v.pipe(v.number(), v.finite()), 0)
const schema = v.object({
  /** 0 if no ad was ever shown. */
  lastShownAtMs: count,
  dayKey: v.fallback(v.string(), ''),
  dayCount: count,
  /** Number of matches finished on this device. */
  lifetimeMatches: count,
})
export type InterstitialPacingState = Readonly<v.InferOutput<typeof schema>>

export type InterstitialDecision =
  | { readonly serve: true }
  | {
      readonly serve: false
      readonly reason: 'ads_bridge_off' | 'ads_serve_flow_off' | 'warmup' | 'daily_cap' | 'cooldown'
    }

export const EMPTY_INTERSTITIAL_STATE: InterstitialPacingState = v.parse(schema, {})

const record = createLocalRecord<InterstitialPacingState>({
  key: 'velmora304.adstate.interstitial.v1',
  owner: 'device',
  schema,
  initial: () => EMPTY_INTERSTITIAL_STATE,
})

export const readInterstitialState = record.read
export const saveInterstitialState = (state: InterstitialPacingState) => void record.write(state)

/** Counts a finished match, and decides whether an ad may follow. */
export function decideInterstitial(
  state: InterstitialPacingState,
  now: number,
  bridgeUsable: boolean,
  serveFlowOn: boolean,
): { decision: InterstitialDecision; next: InterstitialPacingState } {
  const dayKey = utcDayKey(now)
  const lifetimeMatches = state.lifetimeMatches + 1
  const dayCount = state.dayKey === dayKey ? state.dayCount : 0
  const next = { lastShownAtMs: state.lastShownAtMs, dayKey, dayCount, lifetimeMatches }
  const sinceLastMs = now - state.lastShownAtMs
  // `sinceLastMs` is negative if the device's clock was ahead when the last ad was shown.
  const isCoolingDown = state.lastShownAtMs > 0 && sinceLastMs >= 0 && sinceLastMs < INTERSTITIAL_COOLDOWN_MS
  const skipAd = (reason: Extract<InterstitialDecision, { serve: false }>['reason']) =>
    ({ decision: { serve: false, reason }, next }) as const
  if (!bridgeUsable) return skipAd('ads_bridge_off')
  if (!serveFlowOn) return skipAd('ads_serve_flow_off')
  if (lifetimeMatches <= INTERSTITIAL_WARMUP_MATCHES) return skipAd('warmup')
  if (dayCount >= INTERSTITIAL_DAILY_CAP) return skipAd('daily_cap')
  if (isCoolingDown) return skipAd('cooldown')
  return { decision: { serve: true }, next: { ...next, lastShownAtMs: now, dayCount: dayCount + 1 } }
}

/**
 * Shows a full-screen ad after a match on this device, if one is due. The ad appears only on the match summary, whose
 * path is `summaryPath`. Never throws, and does not wait for the ad.
 */
export function serveMatchEndInterstitial(summaryPath: string): void {
  try {
    const bridge = getAdMobBridge()
    const mayServe = isFeatureEnabled('admob_interstitial_serve_flow')
    const { decision, next } = decideInterstitial(
      readInterstitialState(),
      Date.now(),
      bridge.isUsable('interstitial'),
      mayServe,
    )
    saveInterstitialState(next)
    if (decision.serve) void showIfAllowed(bridge, summaryPath).catch(() => {})
  } catch {
    // An error here must not prevent the match summary from opening.
  }
}

async function showIfAllowed(bridge: AdMobBridge, summaryPath: string) {
  if (await mayServeInterstitial()) await bridge.showInterstitialAd(summaryPath)
}
