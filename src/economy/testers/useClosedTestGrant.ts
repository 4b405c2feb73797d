/*
 * Runs the shared tester flow with the closed testers' procedures and reducer, and renames the
 * generic `snapshot` to `grantSnapshot` for its callers. The rest of the state and `retry` pass
 * through unchanged.
 */
import type { PlayerIdentity } from '../../accounts/session/playerIdentity'
import { type ClosedTestGrantRow, checkClosedTester, claimClosedTestGrant } from './testerProcedures'
import { closedTestGrantReducer, type TesterState } from './testerReducer'
import { useTesterGrant } from './useTesterGrant'

export type ClosedTestGrantState = Pick<
  TesterState<ClosedTestGrantRow>,
  'status' | 'isTester' | 'grantAppliedThisSession' | 'error'
> & {
  readonly grantSnapshot: ClosedTestGrantRow | null
  readonly retry: () => void
}

/**
 * No timeout is set, so a slow request keeps the status at `checking` until it settles, and
 * `timeout` does not occur here.
 */
const TESTER_REQUESTS = { reducer: closedTestGrantReducer, check: checkClosedTester, grant: claimClosedTestGrant }

/** Claims the coins of a closed tester. `ClosedTestGrantBanner` shows the result. */
export function useClosedTestGrant(identity: PlayerIdentity): ClosedTestGrantState {
  const { state, retry } = useTesterGrant(identity, TESTER_REQUESTS)
  const { status, isTester, snapshot, grantAppliedThisSession, error } = state
  return { status, isTester, grantSnapshot: snapshot, grantAppliedThisSession, error, retry }
}
