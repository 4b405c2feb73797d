import type { SupabaseClient } from '@supabase/supabase-js'
import * as v from 'valibot'
import { getBackendClient } from '../../shell/backend/backend'
import { readRows } from '../../shell/backend/procedure'

const USER_ID = /^[\w-]+$/
const friendship = v.array(v.object({ id: v.string() }))

/**
 * Codes of tables pass between friends only, whatever a link or a message says. Players read no rows but their own, so
 * any friendship of the other one that shows is the one with them. False while nobody can say.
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
