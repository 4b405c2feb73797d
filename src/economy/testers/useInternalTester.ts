/*
 * Runs the shared tester flow for internal testers, with a time limit, and exposes the returned
 * row as `walletSnapshot`. `isTester` becomes true only after both the check and the wallet
 * request succeed.
 */
import type { PlayerIdentity } from '../../accounts/session/playerIdentity'
import { checkInternalTester, ensureInternalTesterWallet, type TesterWalletRow } from './testerProcedures'
import { internalTesterReducer, TESTER_CHECK_TIMEOUT_MS, type TesterState } from './testerReducer'
import { useTesterGrant } from './useTesterGrant'

export type TesterStatus = Pick<
  TesterState<TesterWalletRow>,
  'status' | 'isTester' | 'grantAppliedThisSession' | 'error'
> & {
  readonly walletSnapshot: TesterWalletRow | null
  readonly retry: () => void
}

/**
 * The limit applies to each request separately, so a run can take almost 16 seconds before it
 * times out.
 */
const TESTER_REQUESTS = {
  reducer: internalTesterReducer,
  check: checkInternalTester,
  grant: ensureInternalTesterWallet,
  requestTimeoutMs: TESTER_CHECK_TIMEOUT_MS,
}

/** Returns whether the signed-in player may open the operator pages. */
export function useInternalTester(identity: PlayerIdentity): TesterStatus {
  const { state, retry } = useTesterGrant(identity, TESTER_REQUESTS)
  const { status, isTester, snapshot, grantAppliedThisSession, error } = state
  return { status, isTester, walletSnapshot: snapshot, grantAppliedThisSession, error, retry }
}
