/*
 * Provides the sample data for the ads console and reads from the URL which sample mode is wanted.
 * The mode found by `readProofMode` is also a key of `PROOF_ACCESS`, which holds the matching
 * sign-in and tester state. The configuration and the funnel rows supply the content.
 */
import type { TesterStatus } from '../../economy/testers/useInternalTester'
import type { AdServeConfig } from '../../store/ads/adServeConfig'
import type { OperatorAccess } from '../gate/operatorGate'
import type { AdFunnelSummaryRow } from './adFunnel'

/** Modes that show the console with sample data to everybody, without any request to the backend. */
export type AdsSampleDataMode = 'ready' | 'signed_out' | 'restricted'

/**
 * The type does not check that this list is complete: a mode missing here would not be recognised
 * in the URL.
 */
const SAMPLE_DATA_MODES: readonly AdsSampleDataMode[] = ['ready', 'signed_out', 'restricted']

/**
 * The parameter must match exactly: `?proof=restricted` gives `restricted`, while a missing value
 * or `Ready` gives undefined.
 */
export function readProofMode(search: string): AdsSampleDataMode | undefined {
  const requestedMode = new URLSearchParams(search).get('proof')
  return SAMPLE_DATA_MODES.find((mode) => mode === requestedMode)
}

const PROOF_TESTER_STATUS: TesterStatus = {
  status: 'tester',
  isTester: true,
  walletSnapshot: null,
  grantAppliedThisSession: false,
  error: null,
  retry: () => {},
}
const PROOF_NOT_TESTER_STATUS: TesterStatus = { ...PROOF_TESTER_STATUS, status: 'not_tester', isTester: false }

const SIGNED_IN_AUTH: OperatorAccess['auth'] = { status: 'authenticated', user: { id: 'proof' }, error: null }

/**
 * `restricted` is signed in without being a tester; `signed_out` is neither.
 */
export const PROOF_ACCESS: Readonly<Record<AdsSampleDataMode, OperatorAccess>> = {
  ready: { auth: SIGNED_IN_AUTH, tester: PROOF_TESTER_STATUS },
  restricted: { auth: SIGNED_IN_AUTH, tester: PROOF_NOT_TESTER_STATUS },
  signed_out: { auth: { status: 'anonymous', user: null, error: null }, tester: PROOF_NOT_TESTER_STATUS },
}

export const PROOF_AD_SERVE_CONFIG: AdServeConfig = {
  kill_switch_global: false,
  kill_switch_per_placement: { post_match_loss_consolation: true },
  holdout_percent: 5,
  in_holdout: false,
  operator_notes: 'Soak: 5% holdout for ARPU baseline · 2026-05-28',
  updated_at: new Date().toISOString(),
}

const row = (placement_id: string, event_kind: string, events: number, coins_granted = 0): AdFunnelSummaryRow => ({
  placement_id,
  event_kind,
  platform: 'android',
  events,
  coins_granted,
})

/**
 * The events add up to 7342, which the funnel tile shows as `7.3k` with `10 rows in pivot`.
 * Rewards stay at 50 coins per event, for example 724 × 50 = 36200.
 */
export const PROOF_AD_FUNNEL_ROWS: readonly AdFunnelSummaryRow[] = [
  row('lobby_daily_chest', 'impression', 1842),
  row('lobby_daily_chest', 'tap', 961),
  row('lobby_daily_chest', 'reward_granted', 724, 36200),
  row('lobby_double_wheel_spin', 'impression', 1207),
  row('lobby_double_wheel_spin', 'tap', 548),
  row('lobby_double_wheel_spin', 'reward_granted', 431, 21550),
  row('post_match_coin_boost', 'impression', 836),
  row('post_match_coin_boost', 'tap', 402),
  row('post_match_coin_boost', 'reward_granted', 319, 15950),
  row('post_match_loss_consolation', 'kill_switched', 72),
]
