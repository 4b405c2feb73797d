/*
 * Holds the state machine for a tester check followed by a grant, shared by internal and closed
 * testers. A run goes from `checking` to one of four outcomes, and `reset` returns it to `idle`.
 * Each action except `reset` carries a user id, which is stored so that the hooks can discard a
 * state that belongs to another player.
 */
import type { ClosedTestGrantRow, TesterWalletRow } from './testerProcedures'

export const TESTER_CHECK_TIMEOUT_MS = 8000

export type TesterState<Row> = {
  readonly status: 'idle' | 'checking' | 'not_tester' | 'tester' | 'error' | 'timeout'
  readonly isTester: boolean
  /** The backend's last response about the tester's wallet or grant. */
  readonly snapshot: Row | null
  /** True if this request has granted the coins. */
  readonly grantAppliedThisSession: boolean
  readonly error: string | null
  readonly resolvedForUserId: string | null
}

export type TesterAction<Row> =
  | { type: 'start' | 'resolve_not_tester' | 'resolve_timeout'; userId: string }
  | { type: 'resolve_tester'; userId: string; row: Row }
  | { type: 'resolve_error'; userId: string; reason: string }
  | { type: 'reset' }

export const INITIAL_TESTER_STATE = {
  status: 'idle',
  isTester: false,
  snapshot: null,
  grantAppliedThisSession: false,
  error: null,
  resolvedForUserId: null,
} as const

function testerReducer<Row extends { grant_applied: boolean }>(
  state: TesterState<Row>,
  action: TesterAction<Row>,
): TesterState<Row> {
  // Returning the same object when already idle lets React skip a needless render.
  if (action.type === 'reset') return state.status === 'idle' ? state : INITIAL_TESTER_STATE
  // Each outcome is built from this blank state, so a failure or refusal cannot leave an earlier
  // snapshot or `isTester: true` behind.
  const initialState = { ...INITIAL_TESTER_STATE, resolvedForUserId: action.userId }
  switch (action.type) {
    case 'start':
      // Unlike the outcomes, this keeps the other fields of the current state. They are blank if a
      // reset came first.
      return { ...state, status: 'checking', error: null, resolvedForUserId: action.userId }
    case 'resolve_not_tester':
      return { ...initialState, status: 'not_tester' }
    case 'resolve_timeout':
      return {
        ...initialState,
        status: 'timeout',
        error: `Server didn't respond within ${TESTER_CHECK_TIMEOUT_MS / 1000}s`,
      }
    case 'resolve_error':
      return { ...initialState, status: 'error', error: action.reason }
    // The flag is copied from the row: a tester whose coins were granted earlier still ends as
    // `tester`, but with `grantAppliedThisSession` false.
    case 'resolve_tester': {
      const { row } = action
      return {
        ...initialState,
        status: 'tester',
        isTester: true,
        snapshot: row,
        grantAppliedThisSession: row.grant_applied,
      }
    }
  }
}

export const internalTesterReducer = testerReducer<TesterWalletRow>
export const closedTestGrantReducer = testerReducer<ClosedTestGrantRow>
