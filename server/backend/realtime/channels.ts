import type { WebSocket } from 'ws'
import { createIpRateLimiter, createRateLimiter, type IpRateLimiter, type RateLimiter } from '../../rateLimits'
import type { Caller, Database } from '../openDatabase'
import type { ChannelRights } from './channelRights'
import { deliver, send } from './deliver'
import { createPresence, type PresenceChange } from './presence'
import type { RealtimeSettings } from './realtimeSettings'
import type { ChangeSubscription } from './rowChanges'
import { encode } from './wire'

/** The membership of one connection in one channel. */
export type Member = {
  readonly socket: WebSocket
  readonly topic: string
  readonly joinRef: string | null
  readonly isPrivate: boolean
  readonly presenceKey: string
  /** Empty until row changes are delivered. */
  subscriptions: (ChangeSubscription & { id: number })[]
  /** Starts the delivery of row changes. */
  subscriptionTimer?: NodeJS.Timeout
  caller: Caller
  rights: ChannelRights
  /** Closes the channel when the access token expires. */
  expiryTimer?: NodeJS.Timeout
}

export type ChannelParts = {
  database: Database
  callerOf: (token: string) => Caller | undefined
  /** Returns the time until an access token expires, or `undefined` for keys, which never expire. */
  msUntilExpiry: (token: string) => number | undefined
  /** A monotonic clock. */
  now: () => number
  settings: RealtimeSettings
}

/** The members, presence entries and rate limits of all channels. */
export type Channels = ChannelParts & {
  readonly members: Map<string, Set<Member>>
  readonly presences: Map<string, ReturnType<typeof createPresence<Member>>>
  readonly costlyRequests: IpRateLimiter
  readonly presenceMessages: RateLimiter
  subscriptionCounter: number
}

export function createChannels(parts: ChannelParts): Channels {
  const { presenceMessagesPerSecond, costlyRequests } = parts.settings
  return {
    ...parts,
    members: new Map(),
    presences: new Map(),
    costlyRequests: createIpRateLimiter(costlyRequests),
    presenceMessages: createRateLimiter({ perSecond: presenceMessagesPerSecond, burst: presenceMessagesPerSecond }),
    subscriptionCounter: 0,
  }
}

export const allMembers = ({ members }: Channels): Member[] => [...members.values()].flatMap((channel) => [...channel])

export function addMember({ members, presences }: Channels, member: Member) {
  const { topic, socket, rights } = member
  members.set(topic, (members.get(topic) ?? new Set()).add(member))
  if (!rights.reads) return
  const presence = presences.get(topic) ?? createPresence<Member>()
  presences.set(topic, presence)
  send(socket, topic, 'presence_state', presence.state())
}

export function removeMember(channels: Channels, member: Member) {
  const { members, presences } = channels
  const { topic } = member
  clearTimeout(member.expiryTimer)
  clearTimeout(member.subscriptionTimer)
  members.get(topic)?.delete(member)
  broadcastPresence(channels, topic, presences.get(topic)?.untrack(member))
  if (members.get(topic)?.size) return
  members.delete(topic)
  presences.delete(topic)
}

/** Returns false if the limit of messages is reached. Each change sends one message to every member of the channel. */
export function trackPresence(channels: Channels, member: Member, userId: string, content: Record<string, unknown>) {
  const { members, presences, presenceMessages, now } = channels
  const { topic } = member
  if (!presenceMessages.take(now(), members.get(topic)?.size)) return false
  broadcastPresence(channels, topic, presences.get(topic)?.track(member, userId, content))
  return true
}

export const untrackPresence = (channels: Channels, member: Member) =>
  broadcastPresence(channels, member.topic, channels.presences.get(member.topic)?.untrack(member))

function broadcastPresence(channels: Channels, topic: string, change: PresenceChange | undefined) {
  if (change) broadcast(channels, topic, 'presence_diff', change)
}

/** Sends a message to everybody who may read the channel. */
export function broadcast({ members }: Channels, topic: string, event: string, payload: unknown) {
  // The message is encoded once for all members.
  const bytes = Buffer.from(encode({ joinRef: null, ref: null, topic, event, payload }))
  for (const { rights, socket } of members.get(topic) ?? []) if (rights.reads) deliver(socket, bytes)
}
