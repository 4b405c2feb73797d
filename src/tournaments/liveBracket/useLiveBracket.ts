/*
 * Ties a phase subscription to the life of a React component. With both keys set and a client
 * available, the effect passes the state setter to the subscription and returns its stop function
 * as cleanup, so changing the event or phase ends the old updates before new ones begin.
 */
import type { SupabaseClient } from '@supabase/supabase-js'
import { useEffect, useState } from 'react'
import { backendOrUndefined } from '../../shell/backend/backend'
import { createPhaseSource } from './backendPhase'
import { LIVE_BRACKET_INITIAL_STATE, type LiveBracketState } from './liveBracketState'
import { subscribeToPhase } from './subscribeToPhase'

type LiveBracketOptions = {
  eventSlug: string | null
  phaseKey: string | null
  /** Loads the phase once, without live updates. */
  skipRealtime?: boolean
  /**
   * Must keep its identity between renders. It is an effect dependency, so an inline function
   * would restart the subscription after each render.
   */
  clientFactory?: () => SupabaseClient | undefined
}

/** Returns the current state of one phase of an event, with live updates. */
export function useLiveBracket({
  eventSlug,
  phaseKey,
  skipRealtime = false,
  clientFactory = backendOrUndefined,
}: LiveBracketOptions): LiveBracketState {
  const [state, setState] = useState(LIVE_BRACKET_INITIAL_STATE)
  useEffect(() => {
    if (eventSlug === null || phaseKey === null) {
      // Clears the rows of a phase that was shown before.
      setState(LIVE_BRACKET_INITIAL_STATE)
      return
    }
    const client = clientFactory()
    if (!client) {
      const error = 'The backend client is not configured'
      setState({ ...LIVE_BRACKET_INITIAL_STATE, status: 'error', lastUpdatedAt: Date.now(), error })
      return
    }
    return subscribeToPhase(createPhaseSource(client, eventSlug, phaseKey), setState, { skipRealtime })
  }, [eventSlug, phaseKey, skipRealtime, clientFactory])
  return state
}
