import type { SupabaseClient } from '@supabase/supabase-js'
import * as v from 'valibot'
import { backendOrNothing } from '../../shell/backend/backend'
import { type ProcedureResult, readRows } from '../../shell/backend/procedure'

/** Whether somebody is a friend of the player, or may become one without the player's doing: by an open request. */
export async function fetchHasFriends(
  userId: string,
  client: Pick<SupabaseClient, 'from'> | undefined = backendOrNothing(),
): Promise<ProcedureResult<boolean>> {
  const question = client
    ?.from('friend_requests')
    .select('id')
    .in('status', ['accepted', 'pending'])
    .or(`from_user_id.eq.${userId},to_user_id.eq.${userId}`)
    .limit(1)
  const answer = await readRows(question, v.array(v.object({ id: v.string() })))
  return answer.ok ? { ok: true, value: answer.value.length > 0 } : answer
}
