import type { IncomingMessage } from 'node:http'
import type { Duplex } from 'node:stream'
import { array, fallback, type InferOutput, object, optional, record, safeParse, string, unknown } from 'valibot'
import { type RawData, type WebSocket, WebSocketServer } from 'ws'
import { sayFarewell } from '../../farewell'
import { createAddressAllowances } from '../../rateLimits'
import { createTryCounter } from '../auth/tryCounter'
import type { Caller, Database } from '../openDatabase'
import { createConnectionLimits } from './connectionLimits'
import { createPresence, type PresenceChange } from './presence'
import { changeFor, followRowChanges, isWanted, type Wish } from './rowChanges'
import { type TopicRights, topicRights } from './topics'
import { decode, encode, type Message } from './wire'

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
const Action = object({ event: string(), payload: optional(record(string(), unknown()), {}) })

/** A page follows a handful. */
const MOST_CHANNELS = 100
const MOST_WISHES = 10
/** A page asks for a change once or twice. Thousands of channels for the same one would hold up everybody else. */
const MOST_TIMES_TOLD = 5
/** The token of a player with much to say about themselves is the longest that pages send. */
const LONGEST_MESSAGE = 32 * 1024
const CLOSE = { tooMuch: 1008, slow: 1013 }
/** How often a player may come, go or say something about themselves on a channel that shows who is there. */
const MOST_PRESENCES = { count: 120, withinMs: 60_000 }
/** All players of a network address: a full hall whose pages come back at once. Accounts are had for nothing. */
const PRESENCES_OF_ADDRESS = { perSecond: 10, burst: 300 }
/** Everybody who is there hears it, with each change of any page of that player. Pages need half of it. */
const LONGEST_PRESENCE = 300
const MOST_WAITING_BYTES = 1024 * 1024

/** One connection's place in one channel. */
type Member = {
  socket: WebSocket
  address: string
  topic: string
  joinRef: string | null
  caller: Caller
  rights: TopicRights
  wishes: (Wish & { id: number })[]
}

const sizeOf = (data: RawData) =>
  Array.isArray(data) ? data.reduce((sum, { length }) => sum + length, 0) : data.byteLength

/** Messages between players, who is there, and changes of rows. Nothing said here is kept. */
export async function createRealtimeService(parts: {
  database: Database
  callerOf: (token: string) => Caller | undefined
  /** Never goes back. */
  now: () => number
}) {
  const server = new WebSocketServer({ noServer: true, maxPayload: LONGEST_MESSAGE })
  const limits = createConnectionLimits(parts.now)
  const channels = new Map<string, Set<Member>>()
  const presences = new Map<string, ReturnType<typeof createPresence<Member>>>()
  const broadcasts = createTryCounter(10, 60_000, parts.now)
  const presenceChanges = createTryCounter(MOST_PRESENCES.count, MOST_PRESENCES.withinMs, parts.now)
  const presencesOf = createAddressAllowances(PRESENCES_OF_ADDRESS)
  let wishCounter = 0

  /** Nothing more is read, however much the other side still sends. */
  function partWith(socket: WebSocket, code: number) {
    sayFarewell(socket, code)
    socket.pause()
  }

  function deliver(socket: WebSocket, text: string | Buffer) {
    if (socket.readyState !== socket.OPEN) return
    // Somebody who reads nothing any more must not fill the memory.
    if (socket.bufferedAmount > MOST_WAITING_BYTES) partWith(socket, CLOSE.slow)
    else socket.send(text, { binary: false })
  }

  const send = (socket: WebSocket, topic: string, event: string, payload: unknown) =>
    deliver(socket, encode({ joinRef: null, ref: null, topic, event, payload }))

  function announce(topic: string, change: PresenceChange | undefined) {
    if (!change) return
    // Written once for all of them.
    const text = Buffer.from(encode({ joinRef: null, ref: null, topic, event: 'presence_diff', payload: change }))
    for (const member of channels.get(topic) ?? []) deliver(member.socket, text)
  }

  /** Everybody there hears of it. */
  function mayChangePresence(userId: string, address: string): boolean {
    const now = parts.now()
    if (presenceChanges.isSpent(userId) || !presencesOf(address, now).take(now)) return false
    presenceChanges.add(userId)
    return true
  }

  function leave(member: Member) {
    channels.get(member.topic)?.delete(member)
    announce(member.topic, presences.get(member.topic)?.untrack(member))
    if (channels.get(member.topic)?.size) return
    channels.delete(member.topic)
    presences.delete(member.topic)
  }

  function join(socket: WebSocket, address: string, { topic, joinRef, payload }: Message): Member | undefined {
    const wanted = safeParse(Join, payload)
    if (!wanted.success || wanted.output.config.postgres_changes.length > MOST_WISHES) return undefined
    const caller = parts.callerOf(wanted.output.access_token)
    const rights = caller && topicRights(topic, caller)
    if (!caller || !rights) return undefined
    if (rights.hasPresence && caller.role === 'authenticated' && !mayChangePresence(caller.userId, address))
      return undefined
    const wishes = wanted.output.config.postgres_changes.map((wish) => {
      wishCounter += 1
      return { ...wish, id: wishCounter }
    })
    return { socket, address, topic, joinRef, caller, rights, wishes }
  }

  /** Answers whether the action was allowed and done. */
  function act(member: Member, event: string, { event: name, payload }: InferOutput<typeof Action>): boolean {
    const { topic, rights, caller } = member
    const userId = caller.role === 'authenticated' ? caller.userId : null
    if (event === 'presence' && rights.hasPresence && userId) {
      if (JSON.stringify(payload).length > LONGEST_PRESENCE || !mayChangePresence(userId, member.address)) return false
      const presence = presences.get(topic)
      announce(topic, name === 'track' ? presence?.track(member, userId, payload) : presence?.untrack(member))
      return true
    }
    if (event !== 'broadcast' || !rights.maySend || !userId || broadcasts.isSpent(userId)) return false
    broadcasts.add(userId)
    for (const other of channels.get(topic) ?? []) {
      if (other === member || !other.rights.mayReceive) continue
      const content = { type: 'broadcast', event: name, payload, meta: { sender_id: userId } }
      send(other.socket, topic, 'broadcast', content)
    }
    return true
  }

  function serve(socket: WebSocket, address: string) {
    const joined = new Map<string, Member>()
    const allowed = limits.ofConnection(address)
    let isHeard = true

    const receive = (message: Message) => {
      const { topic, event, ref, payload } = message
      const reply = (isDone: boolean, response: unknown = {}) => {
        const answer = { status: isDone ? 'ok' : 'error', response }
        deliver(socket, encode({ joinRef: message.joinRef, ref, topic, event: 'phx_reply', payload: answer }))
      }
      const member = joined.get(topic)

      if (topic === 'phoenix') return reply(true)
      if (event === 'phx_join') {
        if (member) leave(member)
        joined.delete(topic)
        const fresh = joined.size < MOST_CHANNELS ? join(socket, address, message) : undefined
        if (!fresh) return reply(false, { reason: 'Unauthorized: You may not join this channel.' })
        joined.set(topic, fresh)
        const members = channels.get(topic) ?? new Set()
        channels.set(topic, members.add(fresh))
        reply(true, { postgres_changes: fresh.wishes })
        if (!fresh.rights.hasPresence) return
        const presence = presences.get(topic) ?? createPresence<Member>()
        presences.set(topic, presence)
        // After a lost connection the page still holds what it saw before.
        send(socket, topic, 'presence_state', {})
        return send(socket, topic, 'presence_state', presence.state())
      }
      if (event === 'phx_leave') {
        joined.delete(topic)
        if (member) leave(member)
        return reply(true)
      }
      if (!member) return reply(false, { reason: 'Join the channel first.' })
      if (event === 'access_token') {
        const token = safeParse(object({ access_token: string() }), payload)
        const caller = token.success ? parts.callerOf(token.output.access_token) : undefined
        const rights = caller && topicRights(topic, caller)
        if (caller && rights) return void Object.assign(member, { caller, rights })
        joined.delete(topic)
        leave(member)
        return send(socket, topic, 'phx_close', {})
      }
      const action = safeParse(Action, payload)
      reply(action.success && act(member, event, action.output))
    }

    socket.on('message', (data, isBinary) => {
      if (socket.readyState !== socket.OPEN) return
      isHeard = true
      if (!allowed.takeMessage(sizeOf(data))) return partWith(socket, CLOSE.tooMuch)
      const message = decode(data, isBinary)
      if (!message && !allowed.takeUnreadable()) return partWith(socket, CLOSE.tooMuch)
      try {
        if (message) receive(message)
      } catch (cause) {
        // Such as lists in lists without end, which can be read and not written again. Its sender pays for it alone.
        console.error('A live message could not be handled:', cause instanceof Error ? cause.message : cause)
        socket.terminate()
      }
    })
    // Frames without a word count as well: millions of them would hold up everybody else.
    const noteSign = () => {
      isHeard = true
      if (socket.readyState === socket.OPEN && !allowed.takeMessage(0)) partWith(socket, CLOSE.tooMuch)
    }
    socket.on('ping', noteSign)
    socket.on('pong', noteSign)
    // A phone that lost its network never says so.
    const watch = setInterval(() => {
      if (!isHeard) socket.terminate()
      isHeard = false
      socket.ping()
    }, 20_000)
    socket.on('error', () => socket.terminate())
    socket.on('close', () => {
      clearInterval(watch)
      for (const member of joined.values()) leave(member)
    })
  }

  await followRowChanges(parts.database, (change, columns) => {
    const timesTold = new Map<WebSocket, number>()
    for (const member of [...channels.values()].flatMap((members) => [...members])) {
      const before = timesTold.get(member.socket) ?? 0
      if (before >= MOST_TIMES_TOLD) continue
      const ids = member.wishes.filter((wish) => isWanted(change, wish, member.caller)).map(({ id }) => id)
      if (ids.length === 0) continue
      timesTold.set(member.socket, before + 1)
      const { schema_name: schema, table_name: table, kind: type, committed_at: commit_timestamp } = change
      const data = { schema, table, type, commit_timestamp, errors: null, ...changeFor(member.caller, change, columns) }
      send(member.socket, member.topic, 'postgres_changes', { ids, data })
    }
  })

  return {
    upgrade(request: IncomingMessage, socket: Duplex, head: Buffer, address: string) {
      const leave = limits.enter(address)
      if (!leave) {
        socket.on('error', () => {}).once('finish', () => socket.destroy())
        socket.end('HTTP/1.1 503 Service Unavailable\r\nConnection: close\r\nContent-Length: 0\r\n\r\n')
        return
      }
      socket.once('close', leave)
      server.handleUpgrade(request, socket, head, (client) => serve(client, address))
    },
    /** Hangs up on players whose session has ended. */
    dropEnded(isEnded: (caller: Caller) => boolean) {
      const members = [...channels.values()].flatMap((channel) => [...channel])
      for (const { socket } of members.filter(({ caller }) => isEnded(caller))) socket.close()
    },
    close() {
      for (const client of server.clients) client.terminate()
      server.close()
    },
  }
}
