import { LONGEST_CHAT_LOG } from '../../engine/wire/chatText'
import type { RoomPrivateSnapshot, RoomPublicSnapshot } from '../../engine/wire/roomSnapshots'
import {
  type IceServersReply,
  type RoomChatMessage,
  type RoomReaction,
  type RoomReply,
  type RoomVoiceDisabled,
  type RoomVoiceSignal,
  readChatMessage,
  readIceServers,
  readPrivateSnapshot,
  readPublicSnapshot,
  readReaction,
  readReply,
  readVoiceDisabled,
  readVoiceSignal,
} from '../../engine/wire/serverFrames'
import { withReason } from './statedReason'

/** A parsed frame of the game server. All parts that the frame does not contain are null. */
export type SocketFrame = {
  readonly message: unknown
  readonly reply: RoomReply | null
  readonly publicSnapshot: RoomPublicSnapshot | null
  readonly privateSnapshot: RoomPrivateSnapshot | null
  /** Null if the log already contains the message. */
  readonly chat: RoomChatMessage | null
  readonly reaction: RoomReaction | null
  readonly voiceSignal: RoomVoiceSignal | null
  readonly iceServers: (IceServersReply & { requestId: string }) | null
  readonly voiceDisabled: RoomVoiceDisabled | null
}

/**
 * The latest value of each kind of frame, for rendering. If several frames are received between two renders, only the
 * last one is available.
 */
export type SocketNews = {
  readonly lastMessage: unknown
  readonly lastReply: RoomReply | null
  readonly lastPublicSnapshot: RoomPublicSnapshot | null
  /** The chat messages, oldest first. */
  readonly chatLog: readonly RoomChatMessage[]
  readonly lastReaction: RoomReaction | null
  readonly lastVoiceSignal: RoomVoiceSignal | null
  readonly voiceDisabledByHost: RoomVoiceDisabled | null
}

export const NO_NEWS: SocketNews = {
  lastMessage: null,
  lastReply: null,
  lastPublicSnapshot: null,
  chatLog: [],
  lastReaction: null,
  lastVoiceSignal: null,
  voiceDisabledByHost: null,
}

export function readFrame(message: unknown, { chatLog, lastVoiceSignal }: SocketNews): SocketFrame {
  const chat = readChatMessage(message)
  const signal = readVoiceSignal(message)
  const reply = readReply(message)
  return {
    message,
    reply: reply && withReason(reply),
    publicSnapshot: readPublicSnapshot(message),
    privateSnapshot: readPrivateSnapshot(message),
    // The server sends the last messages again on every new connection.
    chat: chatLog.some(({ chatId }) => chatId === chat?.chatId) ? null : chat,
    reaction: readReaction(message),
    voiceSignal: signal && { seq: (lastVoiceSignal?.seq ?? 0) + 1, ...signal },
    iceServers: readIceServers(message),
    voiceDisabled: readVoiceDisabled(message),
  }
}

export function withFrame(news: SocketNews, frame: SocketFrame): SocketNews {
  return {
    lastMessage: frame.message,
    lastReply: frame.reply ?? news.lastReply,
    lastPublicSnapshot: frame.publicSnapshot ?? news.lastPublicSnapshot,
    chatLog: frame.chat ? [...news.chatLog, frame.chat].slice(-LONGEST_CHAT_LOG) : news.chatLog,
    lastReaction: frame.reaction ?? news.lastReaction,
    lastVoiceSignal: frame.voiceSignal ?? news.lastVoiceSignal,
    voiceDisabledByHost: frame.voiceDisabled ?? news.voiceDisabledByHost,
  }
}
