import * as v from 'valibot'
import { backendOrNothing } from '../../shell/backend/backend'
import { type ProcedureResult, readRows } from '../../shell/backend/procedure'
import { useBackendCall } from '../../shell/backend/useBackendCall'
import { shortUserId } from './liveBracketState'

const profiles = v.array(v.object({ auth_user_id: v.string(), display_name: v.string() }))
type Names = ReadonlyMap<string, string>

/** No backend reads an address of any length. */
const IDS_AT_ONCE = 100

async function fetchNames(ids: readonly string[]): Promise<ProcedureResult<Names>> {
  const names = new Map<string, string>()
  for (let start = 0; start < ids.length; start += IDS_AT_ONCE) {
    const group = ids.slice(start, start + IDS_AT_ONCE)
    const question = backendOrNothing()?.from('profiles').select('auth_user_id, display_name')
    const answer = await readRows(question?.in('auth_user_id', group), profiles)
    if (!answer.ok) return answer
    for (const { auth_user_id, display_name } of answer.value) names.set(auth_user_id, display_name)
  }
  return { ok: true, value: names }
}

/** What the players are called: "You" for the one who looks, and a part of the id for whom nobody can name; dots meanwhile. */
export function usePlayerNames(
  players: readonly (string | null)[],
  ownId: string | null,
): (id: string | null) => string {
  const ids = [...new Set(players)].filter((id) => id !== null).sort()
  const call = useBackendCall(ids.length > 0 ? ids.join() : null, () => fetchNames(ids))
  const names = 'value' in call ? call.value : undefined
  const unnamed = (id: string | null) => (id !== null && !names && call.kind === 'loading' ? '…' : shortUserId(id))
  return (id) => (id !== null && id === ownId ? 'You' : (names?.get(id ?? '') ?? unnamed(id)))
}
