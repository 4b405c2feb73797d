import type { SupabaseClient } from '@supabase/supabase-js'
import * as v from 'valibot'
import { backendOrUndefined } from '../../shell/backend/backend'
import { type ProcedureResult, readRows } from '../../shell/backend/procedure'

/** Whether the player has friends or pending friend requests, which can be accepted at any time. */
export async function fetchHasFriends(
  userId: string,
  client: Pick<SupabaseClient, 'from'> | undefined = backendOrUndefined(),
): Promise<ProcedureResult<boolean>> {
  const request = client
    ?.from('friend_requests')
    .select('id')
    .in('status', ['accepted', 'pending'])
    .or(`from_user_id.eq.${userId},to_user_id.eq.${userId}`)
    .limit(1)
  const result = await readRows(request, v.array(v.object({ id: v.string() })))
  return result.ok ? { ok: true, value: result.value.length > 0 } : result
}
