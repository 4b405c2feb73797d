import type { WhoPlays } from '../../accounts/session/whoPlays'
import { type ClosedTestGrantRow, checkClosedTester, claimClosedTestGrant } from './testerProcedures'
import { closedTestGrantReducer, type TesterState } from './testerReducer'
import { useTesterRun } from './useTesterRun'

export type ClosedTestGrantState = Pick<
  TesterState<ClosedTestGrantRow>,
  'status' | 'isTester' | 'grantAppliedThisSession' | 'error'
> & {
  readonly grantSnapshot: ClosedTestGrantRow | null
  readonly retry: () => void
}

const RUN = { reducer: closedTestGrantReducer, check: checkClosedTester, grant: claimClosedTestGrant }

/** Claims the coins of a closed tester. `ClosedTestGrantBanner` shows the result. */
export function useClosedTestGrant(who: WhoPlays): ClosedTestGrantState {
  const { state, retry } = useTesterRun(who, RUN)
  const { status, isTester, snapshot, grantAppliedThisSession, error } = state
  return { status, isTester, grantSnapshot: snapshot, grantAppliedThisSession, error, retry }
}
