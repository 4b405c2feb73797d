/*
 * Drives the check and the grant for a member and reports progress through the given reducer.
 * Control moves in one direction: a missing client, a timeout, an error or a refusal ends the run
 * at that step, and the grant is requested only after a positive check. The user id ties the parts
 * together, since it starts the run, labels each action and decides at the end whether the stored
 * state may be shown.
 */
import { useCallback, useEffect, useReducer, useState } from 'react'
import { useOncePerPlayer } from '../../accounts/session/useOncePerPlayer'
import { memberId, type WhoPlays } from '../../accounts/session/whoPlays'
import { backendOrNothing } from '../../shell/backend/backend'
import type { ProcedureClient } from '../../shell/backend/procedure'
import { refreshSignedInWallet } from '../wallet/sharedWallets'
import { raceWithTimeout, TIMED_OUT } from './raceWithTimeout'
import type { TesterCheck, TesterGrant } from './testerProcedures'
import { INITIAL_TESTER_STATE, type TesterAction, type TesterState } from './testerReducer'

type TesterRun<Row> = {
  reducer: (state: TesterState<Row>, action: TesterAction<Row>) => TesterState<Row>
  check: (client: ProcedureClient) => Promise<TesterCheck>
  /**
   * A refusal is still possible here after a positive check, so the run handles `not_tester` in
   * both steps.
   */
  grant: (client: ProcedureClient) => Promise<TesterGrant<Row>>
  /** Timeout for each of the two requests. */
  stepMs?: number
}

/** Checks whether the player is a tester, and then requests the tester's coins. The wallet updates itself. */
export function useTesterRun<Row extends { grant_applied: boolean }>(
  who: WhoPlays,
  { reducer, check, grant, stepMs }: TesterRun<Row>,
) {
  const userId = memberId(who)
  const [state, dispatch] = useReducer(reducer, INITIAL_TESTER_STATE)
  // Part of the reset effect's dependencies and passed to `useOncePerPlayer`, so the same player
  // can run the flow again.
  const [round, setRound] = useState(0)

  // biome-ignore lint/correctness/useExhaustiveDependencies: the state must be reset for a new player or attempt
  useEffect(() => () => dispatch({ type: 'reset' }), [userId, round])

  useOncePerPlayer(
    userId,
    async (userId, isStill) => {
      // Drops an action once the run is outdated. `void` in the early returns discards the result
      // of this expression, so the callback resolves without a value.
      const tell = (action: TesterAction<Row>) => isStill() && dispatch(action)
      const client = backendOrNothing()
      // This ends the run before `start`, so the status goes straight to `error` without passing
      // through `checking`.
      if (!client) return void tell({ type: 'resolve_error', userId, reason: 'The backend client is unavailable' })
      tell({ type: 'start', userId })

      const checked = await raceWithTimeout(check(client), stepMs)
      // Must stand before the grant: `tell` silences an outdated run but does not stop it from
      // sending the next request.
      if (!isStill()) return
      if (checked === TIMED_OUT) return void tell({ type: 'resolve_timeout', userId })
      if (!checked.ok) return void tell({ type: 'resolve_error', userId, reason: checked.reason })
      if (!checked.isTester) return void tell({ type: 'resolve_not_tester', userId })

      // The grant gets a fresh timer. With a `stepMs` of 8000, a check answered after 7 seconds
      // still leaves the full 8 seconds here.
      const granted = await raceWithTimeout(grant(client), stepMs)
      if (granted === TIMED_OUT) return void tell({ type: 'resolve_timeout', userId })
      if (granted.ok) {
        tell({ type: 'resolve_tester', userId, row: granted.row })
        // `grant_applied` separates a new grant from a repeated response, so a run without new
        // coins causes no reload.
        if (granted.row.grant_applied) refreshSignedInWallet(userId)
      } else if (granted.kind === 'not_tester') tell({ type: 'resolve_not_tester', userId })
      else tell({ type: 'resolve_error', userId, reason: granted.reason })
    },
    round,
  )

  const retry = useCallback(() => setRound((round) => round + 1), [])
  // Prevents the result of a previous player from being rendered, even for a single frame.
  return { state: state.resolvedForUserId === userId ? state : INITIAL_TESTER_STATE, retry }
}
