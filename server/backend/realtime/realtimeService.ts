import type { IncomingMessage } from 'node:http'
import type { Duplex } from 'node:stream'
import { type WebSocket, WebSocketServer } from 'ws'
import type { Caller } from '../openDatabase'
import { TOPIC_PREFIX } from './channelRights'
import { allMembers, broadcast, type ChannelParts, type Channels, createChannels } from './channels'
import { serveConnection } from './connection'
import { createConnectionLimits } from './connectionLimits'
import { send } from './deliver'
import { REALTIME_SETTINGS, type RealtimeSettings } from './realtimeSettings'
import { type Column, matchesSubscription, type RowChange, readableChange, subscribeToRowChanges } from './rowChanges'
import { subscribeToQueue } from './rowQueue'

/**
 * The game subscribes to a change once or twice. Thousands of subscriptions to the same change would slow down all
 * clients.
 */
const MAX_DUPLICATE_SUBSCRIPTIONS = 5
/** The longest messages contain the access token of a player with a lot of metadata. */
const MAX_MESSAGE_LENGTH = 32 * 1024

/** A message that a procedure sends with `realtime.send`. */
type DatabaseMessage = { id: number; topic: string; event: string; payload: unknown }

/**
 * Delivers messages from the database, the list of players who are online, and changes of database rows. Messages are
 * not stored.
 */
export async function createRealtimeService({
  settings,
  ...parts
}: Omit<ChannelParts, 'settings'> & { settings?: Partial<RealtimeSettings> }) {
  const { database, now } = parts
  const server = new WebSocketServer({ noServer: true, maxPayload: MAX_MESSAGE_LENGTH })
  const limits = createConnectionLimits(now)
  const channels = createChannels({ ...parts, settings: { ...REALTIME_SETTINGS, ...settings } })
  await subscribeToRowChanges(database, (change, columns) => broadcastChange(channels, change, columns))
  await subscribeToQueue<DatabaseMessage>(
    database,
    'realtime.messages',
    'live_messages',
    ({ id, topic, event, payload }) =>
      broadcast(channels, `${TOPIC_PREFIX}${topic}`, 'broadcast', {
        type: 'broadcast',
        event,
        payload,
        meta: { id: String(id) },
      }),
  )

  return {
    upgrade(request: IncomingMessage, socket: Duplex, head: Buffer, ip: string) {
      if (!limits.enter(ip, socket)) {
        socket.on('error', () => {}).once('finish', () => socket.destroy())
        socket.end('HTTP/1.1 503 Service Unavailable\r\nConnection: close\r\nContent-Length: 0\r\n\r\n')
        return
      }
      server.handleUpgrade(request, socket, head, (client) => serveConnection(channels, limits, client, ip))
    },
    /** Closes the connections of players whose session has ended. */
    closeEndedSessions(isEnded: (caller: Caller) => boolean) {
      for (const { socket } of allMembers(channels).filter(({ caller }) => isEnded(caller))) socket.close()
    },
    close() {
      for (const client of server.clients) client.terminate()
      server.close()
    },
  }
}

function broadcastChange(channels: Channels, change: RowChange, columns: Column[]) {
  const sentCounts = new Map<WebSocket, number>()
  for (const member of allMembers(channels)) {
    const sentCount = sentCounts.get(member.socket) ?? 0
    if (sentCount >= MAX_DUPLICATE_SUBSCRIPTIONS) continue
    const ids = member.subscriptions
      .filter((subscription) => matchesSubscription(change, subscription, member.caller))
      .map(({ id }) => id)
    if (ids.length === 0) continue
    sentCounts.set(member.socket, sentCount + 1)
    const { schema_name: schema, table_name: table, kind: type, committed_at: commit_timestamp } = change
    const data = {
      schema,
      table,
      type,
      commit_timestamp,
      errors: null,
      ...readableChange(member.caller, change, columns),
    }
    send(member.socket, member.topic, 'postgres_changes', { ids, data })
  }
}
