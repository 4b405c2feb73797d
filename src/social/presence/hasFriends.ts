import type { SupabaseClient } from '@supabase/supabase-js'
import * as v from 'valibot'
import { backendOrNothing } from '../../shell/backend/backend'
import { type ProcedureResult, readRows } from '../../shell/backend/procedure'

/** Whether the player has friends or pending friend requests, which can be accepted at any time. */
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
