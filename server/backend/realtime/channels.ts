import { array, fallback, type InferOutput, object, optional, record, safeParse, string, unknown } from 'valibot'
import type { WebSocket } from 'ws'
import { createIpRateLimiter, type IpRateLimiter } from '../../rateLimits'
import { createAttemptCounter } from '../auth/attemptQuota'
import type { Caller } from '../openDatabase'
import { deliver, send } from './deliver'
import type { createPresence, PresenceChange } from './presence'
import type { ChangeSubscription } from './rowChanges'
import { type TopicRights, topicRights } from './topics'
import { encode, type Message } from './wire'

const SubscriptionSchema = object({
  event: string(),
  schema: string(),
  table: optional(string()),
  filter: optional(string()),
})
const Join = object({
  access_token: optional(string(), ''),
  config: optional(object({ postgres_changes: optional(fallback(array(SubscriptionSchema), []), []) }), {}),
})
export const Action = object({ event: string(), payload: optional(record(string(), unknown()), {}) })

const MAX_SUBSCRIPTIONS = 10
/** Presence changes per player: joining, leaving and updating. */
const PRESENCE_LIMIT = { count: 120, withinMs: 60_000 }
/**
 * Presence changes per IP address: enough for a large event at which all players reconnect at once. A limit per player
 * is not sufficient, because a script can open many accounts.
 */
const PRESENCE_LIMIT_PER_IP = { perSecond: 10, burst: 300 }
/**
 * The maximum length of a presence entry as JSON: twice the length that the game needs. Each change sends all entries
 * of a player to all members of the channel.
 */
const MAX_PRESENCE_LENGTH = 300

/** The membership of one connection in one channel. */
export type Member = {
  socket: WebSocket
  ip: string
  topic: string
  joinRef: string | null
  caller: Caller
  rights: TopicRights
  subscriptions: (ChangeSubscription & { id: number })[]
}

/** The members, presence entries and rate limits of all channels. */
export type Channels = {
  readonly callerOf: (token: string) => Caller | undefined
  readonly now: () => number
  readonly members: Map<string, Set<Member>>
  readonly presences: Map<string, ReturnType<typeof createPresence<Member>>>
  readonly broadcasts: ReturnType<typeof createAttemptCounter>
  readonly presenceChanges: ReturnType<typeof createAttemptCounter>
  readonly presenceLimiter: IpRateLimiter
  subscriptionCounter: number
}

export function createChannels(callerOf: Channels['callerOf'], now: () => number): Channels {
  return {
    callerOf,
    now,
    members: new Map(),
    presences: new Map(),
    broadcasts: createAttemptCounter(10, 60_000, now),
    presenceChanges: createAttemptCounter(PRESENCE_LIMIT.count, PRESENCE_LIMIT.withinMs, now),
    presenceLimiter: createIpRateLimiter(PRESENCE_LIMIT_PER_IP),
    subscriptionCounter: 0,
  }
}

export const allMembers = ({ members }: Channels): Member[] => [...members.values()].flatMap((channel) => [...channel])

function broadcastPresence({ members }: Channels, topic: string, change: PresenceChange | undefined) {
  if (!change) return
  // The message is encoded once for all members.
  const bytes = Buffer.from(encode({ joinRef: null, ref: null, topic, event: 'presence_diff', payload: change }))
  for (const member of members.get(topic) ?? []) deliver(member.socket, bytes)
}

/**
 * Returns false if the player or the IP address has made too many presence changes. Each change is sent to all members
 * of a channel.
 */
function mayChangePresence(channels: Channels, userId: string, ip: string): boolean {
  const { presenceChanges, presenceLimiter } = channels
  const now = channels.now()
  if (presenceChanges.isExhausted(userId) || !presenceLimiter(ip, now).take(now)) return false
  presenceChanges.add(userId)
  return true
}

export function leave(channels: Channels, member: Member) {
  const { members, presences } = channels
  members.get(member.topic)?.delete(member)
  broadcastPresence(channels, member.topic, presences.get(member.topic)?.untrack(member))
  if (members.get(member.topic)?.size) return
  members.delete(member.topic)
  presences.delete(member.topic)
}

/**
 * Creates the membership of a browser page in a channel. Returns `undefined` if the page may not join, or requests too
 * many subscriptions.
 */
export function createMember(
  channels: Channels,
  socket: WebSocket,
  ip: string,
  { topic, joinRef, payload }: Message,
): Member | undefined {
  const joinRequest = safeParse(Join, payload)
  if (!joinRequest.success || joinRequest.output.config.postgres_changes.length > MAX_SUBSCRIPTIONS) return undefined
  const caller = channels.callerOf(joinRequest.output.access_token)
  const rights = caller && topicRights(topic, caller)
  if (!caller || !rights) return undefined
  if (rights.hasPresence && caller.role === 'authenticated' && !mayChangePresence(channels, caller.userId, ip))
    return undefined
  const subscriptions = joinRequest.output.config.postgres_changes.map((subscription) => {
    channels.subscriptionCounter += 1
    return { ...subscription, id: channels.subscriptionCounter }
  })
  return { socket, ip, topic, joinRef, caller, rights, subscriptions }
}

/** Handles a broadcast or a presence change of a member. Returns false if the member may not send it. */
export function handleAction(
  channels: Channels,
  member: Member,
  event: string,
  { event: name, payload }: InferOutput<typeof Action>,
): boolean {
  const { members, presences, broadcasts } = channels
  const { topic, rights, caller } = member
  const userId = caller.role === 'authenticated' ? caller.userId : null
  if (event === 'presence' && rights.hasPresence && userId) {
    if (JSON.stringify(payload).length > MAX_PRESENCE_LENGTH || !mayChangePresence(channels, userId, member.ip))
      return false
    const presence = presences.get(topic)
    broadcastPresence(
      channels,
      topic,
      name === 'track' ? presence?.track(member, userId, payload) : presence?.untrack(member),
    )
    return true
  }
  if (event !== 'broadcast' || !rights.maySend || !userId || broadcasts.isExhausted(userId)) return false
  broadcasts.add(userId)
  for (const other of members.get(topic) ?? []) {
    if (other === member || !other.rights.mayReceive) continue
    const content = { type: 'broadcast', event: name, payload, meta: { sender_id: userId } }
    send(other.socket, topic, 'broadcast', content)
  }
  return true
}
