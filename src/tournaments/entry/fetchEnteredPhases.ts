import type { SupabaseClient } from '@supabase/supabase-js'
import * as v from 'valibot'
import { backendOrNothing } from '../../shell/backend/backend'
import { callProcedure, type ProcedureResult } from '../../shell/backend/procedure'

const entries = v.array(v.object({ phase_key: v.string(), refunded_at: v.nullable(v.string()) }))

export type OwnEntries = {
  /** The phases in which the player holds a seat. */
  readonly phases: readonly string[]
  /** The fee came back. */
  readonly isRefunded: boolean
}

/** What the signed-in player has paid for in an event. */
export async function fetchEnteredPhases(
  eventSlug: string,
  client: SupabaseClient | undefined = backendOrNothing(),
): Promise<ProcedureResult<OwnEntries>> {
  const answer = await callProcedure('tournament_entries', {}, entries, {
    // A table, read with the patience and the error texts of a procedure. Players see their own rows only.
    client: client && {
      rpc: (table) => client.from(table).select('phase_key, refunded_at').eq('event_slug', eventSlug),
    },
    answer: 'whole',
  })
  if (!answer.ok) return answer
  const phases = answer.value.filter((entry) => !entry.refunded_at).map((entry) => entry.phase_key)
  return { ok: true, value: { phases, isRefunded: phases.length < answer.value.length } }
}
