import type { RealtimeChannel } from '@supabase/supabase-js'
import * as v from 'valibot'
import { getBackendClient } from '../../shell/backend/backend'
import { type ChannelClient, subscribeToChannel, withChannel } from '../../shell/backend/liveChannel'
import { callProcedure } from '../../shell/backend/procedure'
import { thrownMessage } from '../../shell/texts/thrownMessage'
import { SECONDS_TO_JOIN } from './inviteTime'

export const INVITE_TTL_MS = SECONDS_TO_JOIN * 1000
const SUBSCRIBE_TIMEOUT_MS = 4000

const text = v.string()

const inviteSchema = v.object({
  inviteId: text,
  fromUserId: text,
  fromDisplayName: text,
  fromAvatarUrl: v.fallback(v.nullable(text), null),
  /** The room code with which the friend joins. */
  roomCode: text,
  roomId: text,
  /** On the clock of the device that has the invite. The sender's time is replaced when the invite arrives. */
  expiresAt: v.number(),
})
export type TableInvite = v.InferOutput<typeof inviteSchema>

const responseSchema = v.object({
  inviteId: text,
  /** The friend who accepts or declines. */
  toUserId: text,
  toDisplayName: text,
  decision: v.picklist(['accepted', 'declined']),
  at: v.number(),
})
export type TableInviteResponse = v.InferOutput<typeof responseSchema>

const messageSchema = v.object({ payload: v.unknown(), meta: v.optional(v.unknown()) })
const senderSchema = v.object({ sender_id: text })

const CHANNEL_CONFIG = { private: true, broadcast: { ack: true } }

/** The channel on which a user receives invites from friends, and the replies to sent invites. */
function inviteChannelName(userId: string): string {
  return `v304-inv-${userId}`
}

function newInviteId(): string {
  if (typeof crypto.randomUUID === 'function') return crypto.randomUUID()
  return `inv-${Date.now()}-${Math.random().toString(36).slice(2, 10).padEnd(8, '0')}`
}

function subscribed(channel: RealtimeChannel): Promise<void> {
  return new Promise((resolve, reject) => {
    const timer = setTimeout(() => reject(new Error('subscribe_timeout')), SUBSCRIBE_TIMEOUT_MS)
    channel.subscribe((status) => {
      clearTimeout(timer)
      if (status === 'SUBSCRIBED') resolve()
      else reject(new Error(`subscribe_${status.toLowerCase()}`))
    })
  })
}

/** Sends an event on another player's channel. Throws the reason if it could not be delivered. */
async function sendToPlayer(userId: string, event: string, payload: object, client: ChannelClient): Promise<void> {
  let isSubscribed = false
  try {
    await withChannel(client, inviteChannelName(userId), CHANNEL_CONFIG, async (channel) => {
      await subscribed(channel)
      isSubscribed = true
      const result: string = await channel.send({ type: 'broadcast', event, payload })
      if (result !== 'ok' && result !== 'sent') throw new Error(`send_failed:${result}`)
    })
  } catch (thrown) {
    if (isSubscribed || !(await forwardMessage(userId, event, payload))) throw thrown
  }
}

/**
 * Forwards the message through a database procedure. Some backends require this, because players cannot join each
 * other's channels there.
 */
async function forwardMessage(p_to_user_id: string, p_event: string, p_payload: object): Promise<boolean> {
  const result = await callProcedure(
    'send_invite_message_v1',
    { p_to_user_id, p_event, p_payload },
    v.object({ ok: v.boolean() }),
  )
  return result.ok && result.value.ok
}

export async function sendTableInvite(
  { toUserId, ...from }: Omit<TableInvite, 'inviteId' | 'expiresAt'> & { toUserId: string },
  client?: ChannelClient,
): Promise<{ ok: true; inviteId: string } | { ok: false; reason: string }> {
  if (!toUserId || !from.fromUserId) return { ok: false, reason: 'Missing user id.' }
  if (toUserId === from.fromUserId) return { ok: false, reason: 'You cannot invite yourself.' }
  if (!from.roomCode || !from.roomId) return { ok: false, reason: 'Room not ready yet.' }
  const inviteId = newInviteId()
  const invite: TableInvite = { ...from, inviteId, expiresAt: Date.now() + INVITE_TTL_MS }
  try {
    await sendToPlayer(toUserId, 'invite', invite, client ?? getBackendClient())
    return { ok: true, inviteId }
  } catch (thrown) {
    return { ok: false, reason: thrownMessage(thrown, 'send_failed') }
  }
}

/** Sends the answer to an invite. The sender's page receives it, but does not show it. Never throws. */
export async function sendTableInviteResponse(
  response: {
    toSenderUserId: string
    inviteId: string
    responderUserId: string
    responderDisplayName: string
    decision: TableInviteResponse['decision']
  },
  client?: ChannelClient,
): Promise<void> {
  const { toSenderUserId, inviteId, responderUserId: toUserId, responderDisplayName: toDisplayName } = response
  if (!toSenderUserId || !inviteId) return
  const { decision } = response
  const reply: TableInviteResponse = { inviteId, toUserId, toDisplayName, decision, at: Date.now() }
  try {
    await sendToPlayer(toSenderUserId, 'invite_response', reply, client ?? getBackendClient())
  } catch {
    // Nobody waits for the answer.
  }
}

export type InviteListener = {
  userId: string
  onInvite: (invite: TableInvite) => void
  onResponse: (response: TableInviteResponse) => void
}

/**
 * Subscribes to the invites and replies for this user. Returns the function that unsubscribes. Messages with a forged
 * sender are ignored.
 */
export function subscribeTableInvites({ userId, onInvite, onResponse }: InviteListener, client?: ChannelClient) {
  if (!userId) return () => {}
  return subscribeToChannel(
    () => client ?? getBackendClient(),
    inviteChannelName(userId),
    CHANNEL_CONFIG,
    (channel) => {
      channel.on('broadcast', { event: 'invite' }, (message) => {
        const invite = readMessage(inviteSchema, message, ({ fromUserId }) => fromUserId)
        // Invites are delivered at once or not at all, so the lifetime starts on arrival. The sender's clock may be wrong.
        if (invite && invite.fromUserId !== userId) onInvite({ ...invite, expiresAt: Date.now() + INVITE_TTL_MS })
      })
      channel.on('broadcast', { event: 'invite_response' }, (message) => {
        const response = readMessage(responseSchema, message, ({ toUserId }) => toUserId)
        if (response) onResponse(response)
      })
      channel.subscribe()
    },
  )
}

function readMessage<Content>(
  schema: v.GenericSchema<unknown, Content>,
  message: unknown,
  getSenderId: (content: Content) => string,
): Content | null {
  const parsedMessage = v.safeParse(messageSchema, message)
  const content = parsedMessage.success ? v.safeParse(schema, parsedMessage.output.payload) : null
  if (!parsedMessage.success || !content?.success) return null
  return getSenderId(content.output) === verifiedSender(parsedMessage.output) ? content.output : null
}

/**
 * Returns the sender's id as confirmed by the backend. The backend adds it to `meta`, or to the payload of messages
 * that it forwards itself. `meta` takes precedence, because players can write a false id into the payload.
 */
function verifiedSender({ payload, meta }: v.InferOutput<typeof messageSchema>): string | undefined {
  const senderResult = [meta, payload].map((part) => v.safeParse(senderSchema, part)).find(({ success }) => success)
  return senderResult?.success ? senderResult.output.sender_id : undefined
}
