import { object, safeParse, string } from 'valibot'
import type { RawData, WebSocket } from 'ws'
import { Action, type Channels, createMember, handleAction, leave, type Member } from './channels'
import type { ConnectionLimits } from './connectionLimits'
import { CLOSE_CODES, deliver, disconnectSlowClient, send } from './deliver'
import { createPresence } from './presence'
import { topicRights } from './topics'
import { decode, encode, type Message } from './wire'

/** The game joins about five channels; the limit stops scripts. */
const MAX_CHANNELS = 100

/** The connection of one browser page, and its channel memberships by topic. */
type ClientConnection = { channels: Channels; socket: WebSocket; ip: string; joined: Map<string, Member> }

const sizeOf = (data: RawData) =>
  Array.isArray(data) ? data.reduce((sum, { length }) => sum + length, 0) : data.byteLength

/** Handles the messages of a page until the connection is closed. */
export function serveConnection(channels: Channels, limits: ConnectionLimits, socket: WebSocket, ip: string) {
  const connection: ClientConnection = { channels, socket, ip, joined: new Map() }
  const connectionLimits = limits.ofConnection(ip)
  let isAlive = true

  socket.on('message', (data, isBinary) => {
    if (socket.readyState !== socket.OPEN) return
    isAlive = true
    if (!connectionLimits.takeMessage(sizeOf(data))) return disconnectSlowClient(socket, CLOSE_CODES.tooMuch)
    const message = decode(data, isBinary)
    if (!message && !connectionLimits.takeUnreadable()) return disconnectSlowClient(socket, CLOSE_CODES.tooMuch)
    try {
      if (message) receive(connection, message)
    } catch (cause) {
      // Deeply nested arrays can be parsed but not encoded again. Only the sender of such a message is disconnected.
      console.error('A live message could not be handled:', cause instanceof Error ? cause.message : cause)
      socket.terminate()
    }
  })
  // Pings and pongs count as messages, because millions of them would slow down all other clients.
  const countControlFrame = () => {
    isAlive = true
    if (socket.readyState === socket.OPEN && !connectionLimits.takeMessage(0))
      disconnectSlowClient(socket, CLOSE_CODES.tooMuch)
  }
  socket.on('ping', countControlFrame)
  socket.on('pong', countControlFrame)
  // Detects clients that no longer respond. A phone that loses its network does not close the connection.
  const pingTimer = setInterval(() => {
    if (!isAlive) socket.terminate()
    isAlive = false
    socket.ping()
  }, 20_000)
  socket.on('error', () => socket.terminate())
  socket.on('close', () => {
    clearInterval(pingTimer)
    for (const member of connection.joined.values()) leave(channels, member)
  })
}

type Reply = (isDone: boolean, response?: unknown) => void

function receive(connection: ClientConnection, message: Message) {
  const { channels, socket, joined } = connection
  const { topic, event, ref, payload } = message
  const reply: Reply = (isDone, response = {}) => {
    const result = { status: isDone ? 'ok' : 'error', response }
    deliver(socket, encode({ joinRef: message.joinRef, ref, topic, event: 'phx_reply', payload: result }))
  }
  const member = joined.get(topic)

  if (topic === 'phoenix') return reply(true)
  if (event === 'phx_join') return join(connection, message, reply)
  if (event === 'phx_leave') {
    joined.delete(topic)
    if (member) leave(channels, member)
    return reply(true)
  }
  if (!member) return reply(false, { reason: 'Join the channel first.' })
  if (event === 'access_token') return changeToken(connection, member, payload)
  const action = safeParse(Action, payload)
  reply(action.success && handleAction(channels, member, event, action.output))
}

function join({ channels, socket, ip, joined }: ClientConnection, message: Message, reply: Reply) {
  const { topic } = message
  const { members, presences } = channels
  const formerMember = joined.get(topic)
  if (formerMember) leave(channels, formerMember)
  joined.delete(topic)
  const newMember = joined.size < MAX_CHANNELS ? createMember(channels, socket, ip, message) : undefined
  if (!newMember) return reply(false, { reason: 'Unauthorized: You may not join this channel.' })
  joined.set(topic, newMember)
  const topicMembers = members.get(topic) ?? new Set()
  members.set(topic, topicMembers.add(newMember))
  reply(true, { postgres_changes: newMember.subscriptions })
  if (!newMember.rights.hasPresence) return
  const presence = presences.get(topic) ?? createPresence<Member>()
  presences.set(topic, presence)
  // An empty state is sent first. It removes outdated entries that the page still has from before a reconnect.
  send(socket, topic, 'presence_state', {})
  send(socket, topic, 'presence_state', presence.state())
}

/** A new access token can change the rights of a member, or end the membership. */
function changeToken({ channels, socket, joined }: ClientConnection, member: Member, payload: unknown) {
  const { topic } = member
  const token = safeParse(object({ access_token: string() }), payload)
  const caller = token.success ? channels.callerOf(token.output.access_token) : undefined
  const rights = caller && topicRights(topic, caller)
  if (caller && rights) {
    Object.assign(member, { caller, rights })
    return
  }
  joined.delete(topic)
  leave(channels, member)
  send(socket, topic, 'phx_close', {})
}
