import type { WebSocket } from 'ws'
import { createIpRateLimiter, type IpRateLimiter } from '../../rateLimits'
import type { Caller, Database } from '../openDatabase'
import type { ChannelRights } from './channelRights'
import { deliver, send } from './deliver'
import { createPresence } from './presence'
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

type ChannelPresence = ReturnType<typeof createPresence<Member>> & {
  /** Sends the latest changes to the members. */
  publishTimer?: NodeJS.Timeout
}

/** The members, presence entries and rate limits of all channels. */
export type Channels = ChannelParts & {
  readonly members: Map<string, Set<Member>>
  readonly presences: Map<string, ChannelPresence>
  readonly costlyRequests: IpRateLimiter
  subscriptionCounter: number
}

export function createChannels(parts: ChannelParts): Channels {
  return {
    ...parts,
    members: new Map(),
    presences: new Map(),
    costlyRequests: createIpRateLimiter(parts.settings.costlyRequests),
    subscriptionCounter: 0,
  }
}

export const allMembers = ({ members }: Channels): Member[] => [...members.values()].flatMap((channel) => [...channel])

export function addMember({ members, presences }: Channels, member: Member) {
  const { topic, socket, rights } = member
  members.set(topic, (members.get(topic) ?? new Set()).add(member))
  if (!rights.reads) return
  const presence: ChannelPresence = presences.get(topic) ?? createPresence<Member>()
  presences.set(topic, presence)
  send(socket, topic, 'presence_state', presence.state())
}

export function removeMember(channels: Channels, member: Member) {
  const { members, presences } = channels
  const { topic } = member
  clearTimeout(member.expiryTimer)
  clearTimeout(member.subscriptionTimer)
  members.get(topic)?.delete(member)
  untrackPresence(channels, member)
  if (members.get(topic)?.size) return
  members.delete(topic)
  clearTimeout(presences.get(topic)?.publishTimer)
  presences.delete(topic)
}

export function trackPresence(channels: Channels, member: Member, userId: string, content: Record<string, unknown>) {
  channels.presences.get(member.topic)?.track(member, userId, content)
  schedulePresenceMessage(channels, member.topic)
}

export function untrackPresence(channels: Channels, member: Member) {
  channels.presences.get(member.topic)?.untrack(member)
  schedulePresenceMessage(channels, member.topic)
}

/**
 * Sends all changes within a short time as one message. The number of messages therefore depends only on the number of
 * members, and nobody can slow down the channel for others by changing the status often or with many connections.
 */
function schedulePresenceMessage(channels: Channels, topic: string) {
  const presence = channels.presences.get(topic)
  if (!presence || presence.publishTimer) return
  presence.publishTimer = setTimeout(() => {
    presence.publishTimer = undefined
    const change = presence.publishChanges()
    if (change) broadcast(channels, topic, 'presence_diff', change)
  }, channels.settings.presenceDelayMs)
}

/** Sends a message to everybody who may read the channel. */
export function broadcast({ members }: Channels, topic: string, event: string, payload: unknown) {
  // The message is encoded once for all members.
  const bytes = Buffer.from(encode({ joinRef: null, ref: null, topic, event, payload }))
  for (const { rights, socket } of members.get(topic) ?? []) if (rights.reads) deliver(socket, bytes)
}
