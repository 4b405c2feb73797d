import {
  array,
  boolean,
  fallback,
  type InferOutput,
  object,
  optional,
  record,
  safeParse,
  string,
  unknown,
} from 'valibot'
import type { RawData, WebSocket } from 'ws'
import { createAttemptCounter } from '../auth/attemptQuota'
import type { Caller } from '../openDatabase'
import { type ChannelRights, readChannelRights, TOPIC_PREFIX } from './channelRights'
import { addMember, type Channels, type Member, removeMember, trackPresence, untrackPresence } from './channels'
import type { ConnectionLimits } from './connectionLimits'
import { CLOSE_CODES, deliver, disconnectSlowClient, send } from './deliver'
import { decode, encode, type Message } from './wire'

/** The game joins about five channels; the limit stops scripts. */
const MAX_CHANNELS = 100

const MAX_SUBSCRIPTIONS = 10
/**
 * The maximum length of a presence entry as JSON: twice the length that the game needs. Each change is sent to all
 * members of the channel.
 */
const MAX_PRESENCE_LENGTH = 300

const JoinSchema = object({
  access_token: optional(string(), ''),
  config: optional(
    object({
      private: fallback(boolean(), false),
      presence: optional(object({ key: optional(string(), '') }), { key: '' }),
      postgres_changes: optional(
        fallback(
          array(object({ event: string(), schema: string(), table: optional(string()), filter: optional(string()) })),
          [],
        ),
        [],
      ),
    }),
    { private: false },
  ),
})
const PresenceSchema = object({ event: string(), payload: optional(record(string(), unknown()), {}) })
const TokenSchema = object({ access_token: string() })

/** The connection of one browser page. */
type ClientConnection = {
  channels: Channels
  socket: WebSocket
  ip: string
  /** The channel memberships by topic. */
  joined: Map<string, Member>
  /** The latest request to join each topic, until it is answered. */
  joining: Map<string, Message>
  presenceUpdates: ReturnType<typeof createAttemptCounter>
}

const sizeOf = (data: RawData) =>
  Array.isArray(data) ? data.reduce((sum, { length }) => sum + length, 0) : data.byteLength

/** Handles the messages of a page until the connection is closed. */
export function serveConnection(channels: Channels, limits: ConnectionLimits, socket: WebSocket, ip: string) {
  const { presenceUpdates } = channels.settings
  const connection: ClientConnection = {
    channels,
    socket,
    ip,
    joined: new Map(),
    joining: new Map(),
    presenceUpdates: createAttemptCounter(presenceUpdates.count, presenceUpdates.withinMs, channels.now),
  }
  const connectionLimits = limits.ofConnection(ip)
  // A phone that loses its network does not close the connection.
  const closeWhenIdle = () => socket.terminate()
  let idleTimer = setTimeout(closeWhenIdle, channels.settings.idleTimeoutMs)

  socket.on('message', (data, isBinary) => {
    if (socket.readyState !== socket.OPEN) return
    clearTimeout(idleTimer)
    idleTimer = setTimeout(closeWhenIdle, channels.settings.idleTimeoutMs)
    if (!connectionLimits.takeMessage(sizeOf(data))) return disconnectSlowClient(socket, CLOSE_CODES.tooMuch)
    const message = decode(data, isBinary)
    if (!message && !connectionLimits.takeUnreadable()) return disconnectSlowClient(socket, CLOSE_CODES.tooMuch)
    if (!message) return
    receive(connection, message).catch((cause: unknown) => {
      // Deeply nested arrays can be parsed but not encoded again, and the database rejects some characters. Only the
      // sender of such a message is disconnected.
      console.error('A live message could not be handled:', cause instanceof Error ? cause.message : cause)
      socket.terminate()
    })
  })
  // Pings and pongs count as messages, because millions of them would slow down all other clients.
  const countControlFrame = () => {
    if (socket.readyState === socket.OPEN && !connectionLimits.takeMessage(0))
      disconnectSlowClient(socket, CLOSE_CODES.tooMuch)
  }
  socket.on('ping', countControlFrame)
  socket.on('pong', countControlFrame)
  socket.on('error', () => socket.terminate())
  socket.on('close', () => {
    clearTimeout(idleTimer)
    for (const member of connection.joined.values()) removeMember(channels, member)
  })
}

type Reply = (isDone: boolean, response?: unknown) => void

async function receive(connection: ClientConnection, message: Message): Promise<void> {
  const { socket, joined, joining } = connection
  const { topic, event, ref, payload } = message
  const reply: Reply = (isDone, response = {}) => {
    const result = { status: isDone ? 'ok' : 'error', response }
    deliver(socket, encode({ joinRef: message.joinRef, ref, topic, event: 'phx_reply', payload: result }))
  }
  const member = joined.get(topic)

  if (topic === 'phoenix') return reply(true)
  if (event === 'phx_join') return join(connection, message, reply)
  if (event === 'phx_leave') {
    joining.delete(topic)
    leave(connection, topic)
    return reply(true)
  }
  if (!member) return reply(false, { reason: 'Join the channel first.' })
  if (event === 'access_token') return changeToken(connection, member, payload)
  if (event === 'presence') return changePresence(connection, member, payload, reply)
  reply(false)
}

function leave({ channels, joined }: ClientConnection, topic: string) {
  const member = joined.get(topic)
  joined.delete(topic)
  if (member) removeMember(channels, member)
}

/** Closes a channel for one page. The client library does not join a closed channel again by itself. */
function closeChannel(connection: ClientConnection, { topic, joinRef }: Member) {
  leave(connection, topic)
  deliver(connection.socket, encode({ joinRef, ref: joinRef, topic, event: 'phx_close', payload: {} }))
}

async function join(connection: ClientConnection, message: Message, reply: Reply) {
  const { channels, socket, joined, joining } = connection
  const { topic } = message
  leave(connection, topic)
  joining.set(topic, message)
  const request = safeParse(JoinSchema, message.payload)
  const membership = request.success ? await authorize(connection, message, request.output) : undefined
  // The page may have left the channel in the meantime, or requested to join it again.
  if (joining.get(topic) !== message || socket.readyState !== socket.OPEN) return
  if (!membership || !request.success) {
    const refuse = () => {
      if (joining.get(topic) !== message) return
      joining.delete(topic)
      reply(false, { reason: 'Unauthorized: You do not have permissions to read from this Channel topic' })
    }
    setTimeout(refuse, channels.settings.refusalDelayMs).unref()
    return
  }
  joining.delete(topic)
  const { postgres_changes, private: isPrivate, presence } = request.output.config
  const subscriptions = postgres_changes.map((subscription) => {
    channels.subscriptionCounter += 1
    return { ...subscription, id: channels.subscriptionCounter }
  })
  const member: Member = {
    socket,
    topic,
    joinRef: message.joinRef,
    isPrivate,
    presenceKey: presence.key,
    subscriptions: [],
    ...membership,
  }
  joined.set(topic, member)
  closeAtExpiry(connection, member, request.output.access_token)
  reply(true, { postgres_changes: subscriptions })
  addMember(channels, member)
  if (subscriptions.length === 0) return
  member.subscriptionTimer = setTimeout(() => {
    member.subscriptions = subscriptions
    send(socket, topic, 'system', {
      extension: 'postgres_changes',
      status: 'ok',
      message: 'Subscribed to PostgreSQL',
      channel: topic.slice(TOPIC_PREFIX.length),
    })
  }, channels.settings.rowChangesDelayMs)
}

/** Returns the caller and its rights on a channel, or `undefined` if the page may not join. */
async function authorize(
  { channels, ip, joined, joining }: ClientConnection,
  { topic }: Message,
  { access_token, config }: InferOutput<typeof JoinSchema>,
): Promise<{ caller: Caller; rights: ChannelRights } | undefined> {
  if (joined.size + joining.size > MAX_CHANNELS || config.postgres_changes.length > MAX_SUBSCRIPTIONS) return undefined
  const caller = channels.callerOf(access_token)
  if (!caller || (config.private && !takeCostlyRequest(channels, ip))) return undefined
  const rights = await readChannelRights(channels.database, topic, caller, config.private)
  return rights && { caller, rights }
}

const takeCostlyRequest = ({ costlyRequests, now }: Channels, ip: string) => costlyRequests(ip, now()).take(now())

function closeAtExpiry(connection: ClientConnection, member: Member, token: string) {
  clearTimeout(member.expiryTimer)
  const remainingMs = connection.channels.msUntilExpiry(token)
  if (remainingMs === undefined) return
  member.expiryTimer = setTimeout(() => closeChannel(connection, member), remainingMs).unref()
}

/** Extends a membership when the page sends a new access token, or ends it if the token does not permit the channel. */
async function changeToken(connection: ClientConnection, member: Member, payload: unknown) {
  const { channels, joined, ip } = connection
  const token = safeParse(TokenSchema, payload)
  const caller = token.success ? channels.callerOf(token.output.access_token) : undefined
  const isAllowed = caller && (!member.isPrivate || takeCostlyRequest(channels, ip))
  const rights = isAllowed && (await readChannelRights(channels.database, member.topic, caller, member.isPrivate))
  if (joined.get(member.topic) !== member) return
  if (!rights || !token.success) return closeChannel(connection, member)
  Object.assign(member, { caller, rights })
  closeAtExpiry(connection, member, token.output.access_token)
}

/** Changes what others see of the player's online status. Too many changes close the channel. */
function changePresence(connection: ClientConnection, member: Member, payload: unknown, reply: Reply) {
  const { channels, ip, presenceUpdates } = connection
  const { topic, caller, rights } = member
  const change = safeParse(PresenceSchema, payload)
  if (!change.success || !rights.tracks || caller.role !== 'authenticated') return reply(false)
  if (change.output.event !== 'track') {
    untrackPresence(channels, member)
    return reply(true)
  }
  // Hosted backends list a player under the key that the page has chosen. Other pages look for the user id, so
  // no other key is accepted.
  if (member.presenceKey !== caller.userId) return reply(false)
  const content = change.output.payload
  if (JSON.stringify(content).length > MAX_PRESENCE_LENGTH) return reply(false)
  if (presenceUpdates.isExhausted(topic) || !takeCostlyRequest(channels, ip)) return closeChannel(connection, member)
  trackPresence(channels, member, caller.userId, content)
  presenceUpdates.add(topic)
  reply(true)
}
