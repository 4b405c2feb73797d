import { boolean, object, parse } from 'valibot'
import type { Caller, Database } from '../openDatabase'

/**
 * What a member may do: receive messages from the database, and be shown as online. All members receive the row changes
 * to which they subscribe.
 */
export type ChannelRights = { reads: boolean; tracks: boolean }

const PUBLIC_CHANNEL: ChannelRights = { reads: false, tracks: false }
const RightsSchema = object({ reads: boolean(), tracks: boolean() })

/** The client library adds this prefix to the name of each channel. */
export const TOPIC_PREFIX = 'realtime:'

/**
 * Returns `undefined` if the caller may not join. Everybody may join a public channel; the policies on
 * `realtime.messages` decide about private ones.
 */
export async function readChannelRights(
  database: Database,
  topic: string,
  caller: Caller,
  isPrivate: boolean,
): Promise<ChannelRights | undefined> {
  if (!topic.startsWith(TOPIC_PREFIX)) return undefined
  if (!isPrivate) return PUBLIC_CHANNEL
  const name = topic.slice(TOPIC_PREFIX.length)
  const [text] = await database.queryFirstRow(caller, 'select realtime.channel_rights($1)', [name])
  const rights = parse(RightsSchema, JSON.parse(text ?? 'null'))
  return rights.reads ? rights : undefined
}
