import { isSeatId } from '../../engine/rules/seats'
import { cleanChatText } from '../../engine/wire/chatText'
import { isSendableReaction } from '../../engine/wire/reactions'
import { newRequestId } from '../../engine/wire/requestIds'
import type { IceServersReply, RoomVoiceSignal } from '../../engine/wire/serverFrames'
import type { GameConnection } from './gameConnection'

const ICE_SERVERS_TIMEOUT_MS = 3000
const requestIdFor = (prefix: string) => newRequestId(prefix, 36)

/**
 * Sends chat messages, reactions, and the WebRTC signalling messages of voice calls. The `send…` functions return false
 * if the connection is down.
 */
export function createTableTalk({ send, request }: Pick<GameConnection, 'send' | 'request'>) {
  return {
    sendChat(roomId: string, text: string): boolean {
      const chatText = cleanChatText(text)
      return chatText !== null && send({ type: 'CHAT_MESSAGE', requestId: requestIdFor('chat'), roomId, chatText })
    },
    sendReaction(roomId: string, reactionGlyph: string): boolean {
      if (!isSendableReaction(reactionGlyph)) return false
      return send({ type: 'REACTION_MESSAGE', requestId: requestIdFor('reaction'), roomId, reactionGlyph })
    },
    sendVoiceSignal(
      roomId: string,
      toPlayerId: string,
      voiceKind: RoomVoiceSignal['voiceKind'],
      voicePayload: string,
    ): boolean {
      if (!isSeatId(toPlayerId) || !voicePayload) return false
      const signal = { roomId, toPlayerId, voiceKind, voicePayload }
      return send({ type: 'VOICE_SIGNAL', requestId: requestIdFor('voice'), ...signal })
    },
    /** Tells the server that somebody is talking. Voice itself does not pass through the server. */
    sendTalking: (roomId: string): boolean => send({ type: 'TALKING', requestId: requestIdFor('talking'), roomId }),
    sendVoiceDisableByHost(roomId: string): boolean {
      return send({ type: 'VOICE_DISABLE_BY_HOST', requestId: requestIdFor('voice-disable'), roomId })
    },
    /**
     * Requests the ICE servers for voice calls. Resolves to null if the game server does not reply in time. The voice
     * chat then uses its default ICE servers.
     */
    async requestIceServers(): Promise<IceServersReply | null> {
      const frame = { type: 'GET_ICE_SERVERS', requestId: requestIdFor('ice') } as const
      const outcome = await request(frame, { timeoutMs: ICE_SERVERS_TIMEOUT_MS })
      if (outcome.kind !== 'ok') return null
      const { iceServers = [], turnEnabled = false } = outcome.reply
      return { iceServers, turnEnabled }
    },
  }
}
