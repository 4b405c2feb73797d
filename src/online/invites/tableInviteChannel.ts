import * as v from 'valibot'
import { getBackendClient } from '../../shell/backend/backend'
import { type ChannelClient, subscribeToChannel } from '../../shell/backend/liveChannel'
import { callProcedure, type ProcedureClient, type ProcedureFailure } from '../../shell/backend/procedure'
import { SECONDS_TO_JOIN } from './inviteTime'

export const INVITE_TTL_MS = SECONDS_TO_JOIN * 1000
const RETRY_MS = 3000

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

/** The backend adds the sender's id to each message. */
const messageSchema = v.object({ payload: v.looseObject({ sender_id: text }) })
const withdrawalSchema = v.object({ payload: v.object({ inviteId: text }) })
const openInvitesSchema = v.array(v.object({ invite: v.unknown(), seconds_left: v.number() }))

/** The channel on which a user receives invites from friends, and the replies to sent invites. */
function inviteChannelName(userId: string): string {
  return `v304-inv-${userId}`
}

function newInviteId(): string {
  if (typeof crypto.randomUUID === 'function') return crypto.randomUUID()
  return `inv-${Date.now()}-${Math.random().toString(36).slice(2, 10).padEnd(8, '0')}`
}

/** `cause` is missing if the request was answered, or not sent at all. */
type SendFailure = { ok: false; reason: string; cause?: ProcedureFailure }

/** Sends an event on another player's channel, which only that player can join. */
async function sendToPlayer(
  p_to_user_id: string,
  p_event: 'invite' | 'invite_response',
  p_payload: TableInvite | TableInviteResponse,
  client?: ProcedureClient,
): Promise<{ ok: true } | SendFailure> {
  const send = () =>
    callProcedure(
      'send_invite_message_v1',
      { p_to_user_id, p_event, p_payload },
      v.object({ ok: v.boolean(), reason: v.optional(v.string()) }),
      { client },
    )
  const firstResult = await send()
  // If only the response was lost, the other player receives the message twice and ignores the second one.
  const result = !firstResult.ok && firstResult.reason === 'network' ? await send() : firstResult
  if (!result.ok) return { ok: false, reason: result.error.message || 'send_failed', cause: result.reason }
  return result.value.ok ? { ok: true } : { ok: false, reason: result.value.reason ?? 'send_failed' }
}

export async function sendTableInvite(
  { toUserId, ...from }: Omit<TableInvite, 'inviteId' | 'expiresAt'> & { toUserId: string },
  client?: ProcedureClient,
): Promise<{ ok: true; inviteId: string } | SendFailure> {
  if (!toUserId || !from.fromUserId) return { ok: false, reason: 'Missing user id.' }
  if (toUserId === from.fromUserId) return { ok: false, reason: 'You cannot invite yourself.' }
  if (!from.roomCode || !from.roomId) return { ok: false, reason: 'Room not ready yet.' }
  const inviteId = newInviteId()
  const invite: TableInvite = { ...from, inviteId, expiresAt: Date.now() + INVITE_TTL_MS }
  const result = await sendToPlayer(toUserId, 'invite', invite, client)
  return result.ok ? { ok: true, inviteId } : result
}

/** Sends the answer to an invite. The friend's page and the player's other devices receive it. Never throws. */
export async function sendTableInviteResponse(
  response: {
    toSenderUserId: string
    inviteId: string
    responderUserId: string
    responderDisplayName: string
    decision: TableInviteResponse['decision']
  },
  client?: ProcedureClient,
): Promise<void> {
  const { toSenderUserId, inviteId, responderUserId: toUserId, responderDisplayName: toDisplayName } = response
  if (!toSenderUserId || !inviteId) return
  const { decision } = response
  const reply: TableInviteResponse = { inviteId, toUserId, toDisplayName, decision, at: Date.now() }
  await sendToPlayer(toSenderUserId, 'invite_response', reply, client)
}

export type InviteListener = {
  userId: string
  onInvite: (invite: TableInvite) => void
  onResponse: (response: TableInviteResponse) => void
  /** Called when the table of an invite has closed or started. */
  onWithdrawn?: (inviteId: string) => void
}

/**
 * Subscribes to the invites and replies for this user. Returns the function that unsubscribes. Messages with a forged
 * sender are ignored.
 */
export function subscribeTableInvites(
  { userId, onInvite, onResponse, onWithdrawn }: InviteListener,
  client?: ChannelClient & ProcedureClient,
) {
  if (!userId) return () => {}
  let isJoined = false

  // The lifetime of an invite starts on arrival, because the sender's clock may be wrong.
  function receiveInvite(message: unknown, remainingMs = INVITE_TTL_MS): void {
    const invite = readMessage(inviteSchema, message, ({ fromUserId }) => fromUserId)
    if (invite && invite.fromUserId !== userId) onInvite({ ...invite, expiresAt: Date.now() + remainingMs })
  }

  /** Invites that were sent while the page was disconnected or loading can still be accepted. */
  async function receiveMissedInvites(): Promise<void> {
    const options = { client, resultShape: 'whole' } as const
    const readInvites = () => callProcedure('get_open_invites_v1', {}, openInvitesSchema, options)
    const firstResult = await readInvites()
    // After a change of network, the first request may use a connection of the former one.
    const result = !firstResult.ok && firstResult.reason === 'network' ? await readInvites() : firstResult
    if (!result.ok) {
      if (result.reason === 'network') setTimeout(() => isJoined && void receiveMissedInvites(), RETRY_MS)
      return
    }
    for (const { invite, seconds_left } of result.value) receiveInvite({ payload: invite }, seconds_left * 1000)
  }

  const unsubscribe = subscribeToChannel(() => client ?? getBackendClient(), {
    name: inviteChannelName(userId),
    config: { private: true },
    listen(channel) {
      channel.on('broadcast', { event: 'invite' }, (message) => receiveInvite(message))
      channel.on('broadcast', { event: 'invite_response' }, (message) => {
        const response = readMessage(responseSchema, message, ({ toUserId }) => toUserId)
        if (response) onResponse(response)
      })
      channel.on('broadcast', { event: 'invite_withdrawn' }, (message) => {
        const withdrawal = v.safeParse(withdrawalSchema, message)
        if (withdrawal.success) onWithdrawn?.(withdrawal.output.payload.inviteId)
      })
    },
    onJoined() {
      isJoined = true
      void receiveMissedInvites()
    },
    onLost() {
      isJoined = false
    },
  })
  return () => {
    isJoined = false
    unsubscribe()
  }
}

function readMessage<Content>(
  schema: v.GenericSchema<unknown, Content>,
  message: unknown,
  getSenderId: (content: Content) => string,
): Content | null {
  const parsedMessage = v.safeParse(messageSchema, message)
  if (!parsedMessage.success) return null
  const { payload } = parsedMessage.output
  const content = v.safeParse(schema, payload)
  return content.success && getSenderId(content.output) === payload.sender_id ? content.output : null
}
