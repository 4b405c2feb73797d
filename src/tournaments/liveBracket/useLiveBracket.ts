import type { SupabaseClient } from '@supabase/supabase-js'
import { useEffect, useState } from 'react'
import { backendOrNothing } from '../../shell/backend/backend'
import { backendPhase } from './backendPhase'
import { followPhase } from './followPhase'
import { LIVE_BRACKET_INITIAL_STATE, type LiveBracketState } from './liveBracketState'

type LiveBracketOptions = {
  eventSlug: string | null
  phaseKey: string | null
  /** Reads once and follows nothing. */
  skipRealtime?: boolean
  clientFactory?: () => SupabaseClient | undefined
}

/** One phase of an event as the backend has it, from moment to moment. */
export function useLiveBracket({
  eventSlug,
  phaseKey,
  skipRealtime = false,
  clientFactory = backendOrNothing,
}: LiveBracketOptions): LiveBracketState {
  const [state, setState] = useState(LIVE_BRACKET_INITIAL_STATE)
  useEffect(() => {
    if (eventSlug === null || phaseKey === null) {
      setState(LIVE_BRACKET_INITIAL_STATE)
      return
    }
    const client = clientFactory()
    if (!client) {
      const error = 'The backend client is not configured'
      setState({ ...LIVE_BRACKET_INITIAL_STATE, status: 'error', lastUpdatedAt: Date.now(), error })
      return
    }
    return followPhase(backendPhase(client, eventSlug, phaseKey), setState, { skipRealtime })
  }, [eventSlug, phaseKey, skipRealtime, clientFactory])
  return state
}
