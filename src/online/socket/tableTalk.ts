import { isSeatId } from '../../engine/rules/seats'
import { cleanChatText } from '../../engine/wire/chatText'
import { isSendableReaction } from '../../engine/wire/reactions'
import { newRequestId } from '../../engine/wire/requestIds'
import type { IceServersReply, RoomVoiceSignal } from '../../engine/wire/serverFrames'
import type { GameConnection } from './gameConnection'

const ICE_PATIENCE_MS = 3000
const idFor = (what: string) => newRequestId(what, 36)

/**
 * Sends chat messages, reactions and voice signals. Like `send`, each function returns false if the connection is down.
 */
export function createTableTalk({ send, onFrame }: Pick<GameConnection, 'send' | 'onFrame'>) {
  return {
    sendChat(roomId: string, text: string): boolean {
      const chatText = cleanChatText(text)
      return chatText !== null && send({ type: 'CHAT_MESSAGE', requestId: idFor('chat'), roomId, chatText })
    },
    sendReaction(roomId: string, reactionGlyph: string): boolean {
      if (!isSendableReaction(reactionGlyph)) return false
      return send({ type: 'REACTION_MESSAGE', requestId: idFor('reaction'), roomId, reactionGlyph })
    },
    sendVoiceSignal(
      roomId: string,
      toPlayerId: string,
      voiceKind: RoomVoiceSignal['voiceKind'],
      voicePayload: string,
    ): boolean {
      if (!isSeatId(toPlayerId) || !voicePayload) return false
      const signal = { roomId, toPlayerId, voiceKind, voicePayload }
      return send({ type: 'VOICE_SIGNAL', requestId: idFor('voice'), ...signal })
    },
    /** Tells the server that somebody is talking. Voice itself does not pass through the server. */
    sendTalking: (roomId: string): boolean => send({ type: 'TALKING', requestId: idFor('talking'), roomId }),
    sendVoiceDisableByHost(roomId: string): boolean {
      return send({ type: 'VOICE_DISABLE_BY_HOST', requestId: idFor('voice-disable'), roomId })
    },
    /** Resolves to null if the server does not reply in time. The voice chat then uses its default servers. */
    requestIceServers(): Promise<IceServersReply | null> {
      const requestId = idFor('ice')
      return new Promise((resolve) => {
        const settle = (answer: IceServersReply | null) => {
          clearTimeout(late)
          stopListening()
          resolve(answer)
        }
        const late = setTimeout(() => settle(null), ICE_PATIENCE_MS)
        const stopListening = onFrame(({ iceServers }) => {
          if (iceServers?.requestId === requestId)
            settle({ iceServers: iceServers.iceServers, turnEnabled: iceServers.turnEnabled })
        })
        if (!send({ type: 'GET_ICE_SERVERS', requestId })) settle(null)
      })
    },
  }
}
