import { array, fallback, type InferOutput, object, optional, record, safeParse, string, unknown } from 'valibot'
import type { WebSocket } from 'ws'
import { type AddressAllowances, createAddressAllowances } from '../../rateLimits'
import { createTryCounter } from '../auth/tryCounter'
import type { Caller } from '../openDatabase'
import { deliver, send } from './deliver'
import type { createPresence, PresenceChange } from './presence'
import type { Wish } from './rowChanges'
import { type TopicRights, topicRights } from './topics'
import { encode, type Message } from './wire'

const WishShape = object({
  event: string(),
  schema: string(),
  table: optional(string()),
  filter: optional(string()),
})
const Join = object({
  access_token: optional(string(), ''),
  config: optional(object({ postgres_changes: optional(fallback(array(WishShape), []), []) }), {}),
})
export const Action = object({ event: string(), payload: optional(record(string(), unknown()), {}) })

const MOST_WISHES = 10
/** How often a player may come, go or say something about themselves on a channel that shows who is there. */
const MOST_PRESENCES = { count: 120, withinMs: 60_000 }
/** All players of a network address: a full hall whose pages come back at once. Accounts are had for nothing. */
const PRESENCES_OF_ADDRESS = { perSecond: 10, burst: 300 }
/** Everybody who is there hears it, with each change of any page of that player. Pages need half of it. */
const LONGEST_PRESENCE = 300

/** One connection's place in one channel. */
export type Member = {
  socket: WebSocket
  address: string
  topic: string
  joinRef: string | null
  caller: Caller
  rights: TopicRights
  wishes: (Wish & { id: number })[]
}

/** Who follows what, and who is there. */
export type Channels = {
  readonly callerOf: (token: string) => Caller | undefined
  readonly now: () => number
  readonly members: Map<string, Set<Member>>
  readonly presences: Map<string, ReturnType<typeof createPresence<Member>>>
  readonly broadcasts: ReturnType<typeof createTryCounter>
  readonly presenceChanges: ReturnType<typeof createTryCounter>
  readonly presencesOf: AddressAllowances
  wishCounter: number
}

export function createChannels(callerOf: Channels['callerOf'], now: () => number): Channels {
  return {
    callerOf,
    now,
    members: new Map(),
    presences: new Map(),
    broadcasts: createTryCounter(10, 60_000, now),
    presenceChanges: createTryCounter(MOST_PRESENCES.count, MOST_PRESENCES.withinMs, now),
    presencesOf: createAddressAllowances(PRESENCES_OF_ADDRESS),
    wishCounter: 0,
  }
}

export const everybodyIn = ({ members }: Channels): Member[] => [...members.values()].flatMap((channel) => [...channel])

function announce({ members }: Channels, topic: string, change: PresenceChange | undefined) {
  if (!change) return
  // The text is written once for all of them.
  const text = Buffer.from(encode({ joinRef: null, ref: null, topic, event: 'presence_diff', payload: change }))
  for (const member of members.get(topic) ?? []) deliver(member.socket, text)
}

/** Everybody there hears of each change, so nobody may make too many. */
function mayChangePresence(channels: Channels, userId: string, address: string): boolean {
  const { presenceChanges, presencesOf } = channels
  const now = channels.now()
  if (presenceChanges.isSpent(userId) || !presencesOf(address, now).take(now)) return false
  presenceChanges.add(userId)
  return true
}

export function leave(channels: Channels, member: Member) {
  const { members, presences } = channels
  members.get(member.topic)?.delete(member)
  announce(channels, member.topic, presences.get(member.topic)?.untrack(member))
  if (members.get(member.topic)?.size) return
  members.delete(member.topic)
  presences.delete(member.topic)
}

/** Nothing where the page may not join, or asks for too much. */
export function newMember(
  channels: Channels,
  socket: WebSocket,
  address: string,
  { topic, joinRef, payload }: Message,
): Member | undefined {
  const wanted = safeParse(Join, payload)
  if (!wanted.success || wanted.output.config.postgres_changes.length > MOST_WISHES) return undefined
  const caller = channels.callerOf(wanted.output.access_token)
  const rights = caller && topicRights(topic, caller)
  if (!caller || !rights) return undefined
  if (rights.hasPresence && caller.role === 'authenticated' && !mayChangePresence(channels, caller.userId, address))
    return undefined
  const wishes = wanted.output.config.postgres_changes.map((wish) => {
    channels.wishCounter += 1
    return { ...wish, id: channels.wishCounter }
  })
  return { socket, address, topic, joinRef, caller, rights, wishes }
}

/** Answers whether the action was allowed and done. */
export function act(
  channels: Channels,
  member: Member,
  event: string,
  { event: name, payload }: InferOutput<typeof Action>,
): boolean {
  const { members, presences, broadcasts } = channels
  const { topic, rights, caller } = member
  const userId = caller.role === 'authenticated' ? caller.userId : null
  if (event === 'presence' && rights.hasPresence && userId) {
    if (JSON.stringify(payload).length > LONGEST_PRESENCE || !mayChangePresence(channels, userId, member.address))
      return false
    const presence = presences.get(topic)
    announce(channels, topic, name === 'track' ? presence?.track(member, userId, payload) : presence?.untrack(member))
    return true
  }
  if (event !== 'broadcast' || !rights.maySend || !userId || broadcasts.isSpent(userId)) return false
  broadcasts.add(userId)
  for (const other of members.get(topic) ?? []) {
    if (other === member || !other.rights.mayReceive) continue
    const content = { type: 'broadcast', event: name, payload, meta: { sender_id: userId } }
    send(other.socket, topic, 'broadcast', content)
  }
  return true
}
