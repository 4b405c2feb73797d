import type { SupabaseClient } from '@supabase/supabase-js'
import * as v from 'valibot'
import { getBackendClient } from '../../shell/backend/backend'
import { type ProcedureResult, readRows } from '../../shell/backend/procedure'

const USER_ID = /^[\w-]+$/
const friendshipRowsSchema = v.array(v.object({ id: v.string() }))

/**
 * Returns whether the other player is a friend. User ids in links and messages can be forged, so invites are sent to
 * friends and accepted from friends only. The query does not name the signed-in player, because the database returns only
 * that player's own friendships.
 */
export async function readFriendship(
  otherUserId: string,
  client: Pick<SupabaseClient, 'from'> = getBackendClient(),
): Promise<ProcedureResult<boolean>> {
  if (!USER_ID.test(otherUserId)) return { ok: true, value: false }
  const readRow = () => {
    const accepted = client.from('friend_requests').select('id').eq('status', 'accepted')
    const query = accepted.or(`from_user_id.eq.${otherUserId},to_user_id.eq.${otherUserId}`).limit(1)
    return readRows(query, friendshipRowsSchema)
  }
  const firstResult = await readRow()
  const result = firstResult.ok ? firstResult : await readRow()
  return result.ok ? { ok: true, value: result.value.length > 0 } : result
}
