/*
 * Runs the two-step tester flow for a signed-in player: first the check, then the grant, with each
 * outcome sent to the reducer. A new player or a retry resets the state and starts a new run,
 * while results of an outdated run are dropped. The returned state is also compared with the
 * current user id, which covers the render before the reset takes effect.
 */
import { useCallback, useEffect, useReducer, useState } from 'react'
import { type PlayerIdentity, signedInUserId } from '../../accounts/session/playerIdentity'
import { useOncePerPlayer } from '../../accounts/session/useOncePerPlayer'
import { backendOrUndefined } from '../../shell/backend/backend'
import type { ProcedureClient } from '../../shell/backend/procedure'
import { refreshSignedInWallet } from '../wallet/sharedWallets'
import { raceWithTimeout, TIMED_OUT } from './raceWithTimeout'
import type { TesterCheck, TesterGrant } from './testerProcedures'
import { INITIAL_TESTER_STATE, type TesterAction, type TesterState } from './testerReducer'

type TesterRequests<Row> = {
  reducer: (state: TesterState<Row>, action: TesterAction<Row>) => TesterState<Row>
  check: (client: ProcedureClient) => Promise<TesterCheck>
  grant: (client: ProcedureClient) => Promise<TesterGrant<Row>>
  /** Timeout for each of the two requests: `check` and `grant`. */
  requestTimeoutMs?: number
}

/** Checks whether the player is a tester, and then requests the tester's coins. The wallet updates itself. */
export function useTesterGrant<Row extends { grant_applied: boolean }>(
  identity: PlayerIdentity,
  { reducer, check, grant, requestTimeoutMs }: TesterRequests<Row>,
) {
  const userId = signedInUserId(identity)
  const [state, dispatch] = useReducer(reducer, INITIAL_TESTER_STATE)
  // Raising this number is what makes a retry: it triggers the reset above the run and is also
  // passed to `useOncePerPlayer`.
  const [attempt, setAttempt] = useState(0)

  // biome-ignore lint/correctness/useExhaustiveDependencies: the state must be reset for a new player or attempt
  useEffect(() => () => dispatch({ type: 'reset' }), [userId, attempt])

  useOncePerPlayer(
    userId,
    async (userId, isCurrent) => {
      // Every state change in the run goes through this guard, so a response that arrives after a
      // sign-out or a change of player cannot overwrite the new state.
      const dispatchIfCurrent = (action: TesterAction<Row>) => isCurrent() && dispatch(action)
      const client = backendOrUndefined()
      if (!client)
        return void dispatchIfCurrent({ type: 'resolve_error', userId, reason: 'The backend client is unavailable' })
      dispatchIfCurrent({ type: 'start', userId })

      const checkResult = await raceWithTimeout(check(client), requestTimeoutMs)
      // The guard above only blocks state changes. Without this return, the run would go on and
      // request a grant for a player who is no longer current.
      if (!isCurrent()) return
      if (checkResult === TIMED_OUT) return void dispatchIfCurrent({ type: 'resolve_timeout', userId })
      if (!checkResult.ok) return void dispatchIfCurrent({ type: 'resolve_error', userId, reason: checkResult.reason })
      if (!checkResult.isTester) return void dispatchIfCurrent({ type: 'resolve_not_tester', userId })

      // Reached only by confirmed testers. A timeout here stops the waiting but not the request,
      // so the backend may still complete the grant; a retry then goes through the check and the
      // grant again.
      const grantResult = await raceWithTimeout(grant(client), requestTimeoutMs)
      if (grantResult === TIMED_OUT) return void dispatchIfCurrent({ type: 'resolve_timeout', userId })
      if (grantResult.ok) {
        dispatchIfCurrent({ type: 'resolve_tester', userId, row: grantResult.row })
        // The wallet is reloaded only if this request added coins. A repeated run with
        // `grant_applied` false leaves the displayed balance as it is.
        if (grantResult.row.grant_applied) refreshSignedInWallet(userId)
      } else if (grantResult.kind === 'not_tester') dispatchIfCurrent({ type: 'resolve_not_tester', userId })
      else dispatchIfCurrent({ type: 'resolve_error', userId, reason: grantResult.reason })
    },
    attempt,
  )

  // The updater form needs no dependencies, so `retry` keeps the same identity across renders.
  const retry = useCallback(() => setAttempt((attempt) => attempt + 1), [])
  // After a sign-in, the state of the previous player is not rendered even for a single frame.
  return { state: state.resolvedForUserId === userId ? state : INITIAL_TESTER_STATE, retry }
}
