import type { SupabaseClient } from '@supabase/supabase-js'
import * as v from 'valibot'
import { getBackendClient } from '../../shell/backend/backend'
import { readRows } from '../../shell/backend/procedure'

const USER_ID = /^[\w-]+$/
const friendship = v.array(v.object({ id: v.string() }))

/**
 * Room codes are shared with friends only, so the ids in links and messages are checked. The database shows players
 * only their own friendships, which is why any friendship of the other player that is visible is a friendship with this
 * player. Returns false if the check fails.
 */
export async function isFriend(
  otherUserId: string,
  client: Pick<SupabaseClient, 'from'> = getBackendClient(),
): Promise<boolean> {
  if (!USER_ID.test(otherUserId)) return false
  const ask = () => {
    const accepted = client.from('friend_requests').select('id').eq('status', 'accepted')
    const question = accepted.or(`from_user_id.eq.${otherUserId},to_user_id.eq.${otherUserId}`).limit(1)
    return readRows(question, friendship)
  }
  const first = await ask()
  const answer = first.ok ? first : await ask()
  return answer.ok && answer.value.length > 0
}
