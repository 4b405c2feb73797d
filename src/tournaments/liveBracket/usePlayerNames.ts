import * as v from 'valibot'
import { callProcedure, type ProcedureResult } from '../../shell/backend/procedure'
import { useBackendCall } from '../../shell/backend/useBackendCall'
import { shortUserId } from './liveBracketState'

const nameRows = v.array(v.object({ auth_user_id: v.string(), display_name: v.string() }))
type NamesById = ReadonlyMap<string, string>

/** Loads the names of all players in the event. Signed-out visitors may read them, too. */
async function fetchNames(eventSlug: string): Promise<ProcedureResult<NamesById>> {
  const result = await callProcedure('get_cup_names_v1', { p_event_slug: eventSlug }, nameRows, {
    resultShape: 'whole',
  })
  if (!result.ok) return result
  return { ok: true, value: new Map(result.value.map((row) => [row.auth_user_id, row.display_name])) }
}

/**
 * Returns a function that maps a player id to a name: "You" for the player, "…" while names are loading, and the start
 * of the id if the name is unknown.
 */
export function usePlayerNames(
  eventSlug: string,
  players: readonly (string | null)[],
  ownId: string | null,
): (id: string | null) => string {
  // The names are loaded again when new players appear.
  const ids = [...new Set(players)].filter((id) => id !== null).sort()
  const call = useBackendCall(ids.length > 0 ? `${eventSlug} ${ids}` : null, () => fetchNames(eventSlug))
  const names = 'value' in call ? call.value : undefined
  const fallbackName = (id: string | null) => (id !== null && !names && call.kind === 'loading' ? '…' : shortUserId(id))
  return (id) => (id !== null && id === ownId ? 'You' : (names?.get(id ?? '') ?? fallbackName(id)))
}
