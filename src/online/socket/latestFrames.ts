import { MAX_CHAT_MESSAGES } from '../../engine/wire/chatText'
import type { RoomPrivateSnapshot, RoomPublicSnapshot } from '../../engine/wire/roomSnapshots'
import {
  type RoomChatMessage,
  type RoomReaction,
  type RoomReply,
  type RoomVoiceDisabled,
  type RoomVoiceSignal,
  readChatMessage,
  readPrivateSnapshot,
  readPublicSnapshot,
  readReaction,
  readReply,
  readVoiceDisabled,
  readVoiceSignal,
} from '../../engine/wire/serverFrames'
import { withErrorCode } from './errorCodeOf'

/** A parsed frame of the game server. All parts that the frame does not contain are null. */
export type SocketFrame = {
  readonly message: unknown
  readonly reply: RoomReply | null
  readonly publicSnapshot: RoomPublicSnapshot | null
  readonly privateSnapshot: RoomPrivateSnapshot | null
  /** Null also for a chat message that has been received before. */
  readonly chat: RoomChatMessage | null
  readonly reaction: RoomReaction | null
  readonly voiceSignal: RoomVoiceSignal | null
  readonly voiceDisabled: RoomVoiceDisabled | null
}

/**
 * The latest value of each kind of frame, for rendering. If several frames are received between two renders, only the
 * last one is available.
 */
export type LatestFrames = {
  readonly lastMessage: unknown
  readonly lastReply: RoomReply | null
  /** The state of the table at which the player sits on this page. */
  readonly lastPublicSnapshot: RoomPublicSnapshot | null
  /** The chat messages, oldest first. */
  readonly chatLog: readonly RoomChatMessage[]
  readonly lastReaction: RoomReaction | null
  readonly lastVoiceSignal: RoomVoiceSignal | null
  readonly voiceDisabledByHost: RoomVoiceDisabled | null
}

export const NO_FRAMES: LatestFrames = {
  lastMessage: null,
  lastReply: null,
  lastPublicSnapshot: null,
  chatLog: [],
  lastReaction: null,
  lastVoiceSignal: null,
  voiceDisabledByHost: null,
}

export function readFrame(message: unknown, { chatLog, lastVoiceSignal }: LatestFrames): SocketFrame {
  const chat = readChatMessage(message)
  const signal = readVoiceSignal(message)
  const reply = readReply(message)
  return {
    message,
    reply: reply && withErrorCode(reply),
    publicSnapshot: readPublicSnapshot(message),
    privateSnapshot: readPrivateSnapshot(message),
    // On every new connection, the server sends the last chat messages again.
    chat: chatLog.some(({ chatId }) => chatId === chat?.chatId) ? null : chat,
    reaction: readReaction(message),
    voiceSignal: signal && { seq: (lastVoiceSignal?.seq ?? 0) + 1, ...signal },
    voiceDisabled: readVoiceDisabled(message),
  }
}

export function withFrame(latest: LatestFrames, frame: SocketFrame): LatestFrames {
  return {
    lastMessage: frame.message,
    lastReply: frame.reply ?? latest.lastReply,
    // A reply may contain the state of another table, which the page has requested.
    lastPublicSnapshot: (!frame.reply && frame.publicSnapshot) || latest.lastPublicSnapshot,
    chatLog: frame.chat ? [...latest.chatLog, frame.chat].slice(-MAX_CHAT_MESSAGES) : latest.chatLog,
    lastReaction: frame.reaction ?? latest.lastReaction,
    lastVoiceSignal: frame.voiceSignal ?? latest.lastVoiceSignal,
    voiceDisabledByHost: frame.voiceDisabled ?? latest.voiceDisabledByHost,
  }
}
