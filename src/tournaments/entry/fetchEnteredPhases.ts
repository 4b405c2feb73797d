import type { SupabaseClient } from '@supabase/supabase-js'
import * as v from 'valibot'
import { backendOrNothing } from '../../shell/backend/backend'
import { callProcedure, type ProcedureResult } from '../../shell/backend/procedure'

const entries = v.array(v.object({ phase_key: v.string(), refunded_at: v.nullable(v.string()) }))

/** The phases of an event in which the signed-in player holds a seat. */
export async function fetchEnteredPhases(
  eventSlug: string,
  client: SupabaseClient | undefined = backendOrNothing(),
): Promise<ProcedureResult<string[]>> {
  const answer = await callProcedure('tournament_entries', {}, entries, {
    // A table, read with the patience and the error texts of a procedure. Players see their own rows only.
    client: client && {
      rpc: (table) => client.from(table).select('phase_key, refunded_at').eq('event_slug', eventSlug),
    },
    answer: 'whole',
  })
  if (!answer.ok) return answer
  return { ok: true, value: answer.value.filter((entry) => !entry.refunded_at).map((entry) => entry.phase_key) }
}
