import type { SeatId } from '../../src/engine/rules/seats'
import { cleanChatText, MAX_CHAT_MESSAGES } from '../../src/engine/wire/chatText'
import { isSendableReaction } from '../../src/engine/wire/reactions'
import { parseRematchRoomCode, parseRematchVote } from '../../src/engine/wire/rematch'
import type { ServerFrame } from '../../src/engine/wire/serverFrames'
import { expectPlayer } from './rematchLobby'
import { ensure } from './requestError'
import { broadcast, freeSeatsOf, humansOf, type Room, type SeatedPlayer, saveVote } from './room'
import { type RoomRegistry, rematchRoomFor } from './rooms/roomRegistry'
import { sendNewChats } from './snapshots'
import { textFrame } from './textFrame'

/**
 * What players send each other at a table. Chat messages and votes on a rematch are saved. Other reactions and the
 * signalling data of the voice chat are only forwarded.
 */

const serverTimestamp = (room: Room) => new Date(room.context.now()).toISOString()

export function chat({ room, seat }: SeatedPlayer, { chatText }: { chatText: string }): void {
  const text = cleanChatText(chatText)
  ensure(text, 'invalidRequest')
  room.chatCount += 1
  const chatId = room.chatCount
  const frame: ServerFrame = {
    type: 'ROOM_CHAT_MESSAGE',
    chatId,
    fromPlayerId: seat.id,
    text,
    sentAt: serverTimestamp(room),
  }
  room.chats = [...room.chats, { chatId, frame: textFrame(JSON.stringify(frame)) }].slice(-MAX_CHAT_MESSAGES)
  room.context.saveRoom(room)
  for (const recipient of humansOf(room)) sendNewChats(room, recipient)
}

export function react(
  { room, seat }: SeatedPlayer,
  { reactionGlyph: glyph }: { reactionGlyph: string },
  registry: RoomRegistry,
): void {
  ensure(isSendableReaction(glyph), 'invalidRequest')
  const code = parseRematchRoomCode(glyph)
  if (code) {
    ensure(room.host === seat.id, 'hostOnly')
    // Clients open the next room as soon as they receive its code, so a code that is sent during a match would
    // interrupt the match.
    ensure(room.overAtMs !== null, 'notAllowed')
    if (!room.nextRoomCode) {
      room.leftBehind = freeSeatsOf(room)
      room.nextRoomCode = code
      room.successorHost = seat.id
      room.nextRoomNamedAtMs = performance.timeOrigin + performance.now()
    }
  }
  const vote = parseRematchVote(glyph)
  if (vote && room.overAtMs !== null) saveVote(room, seat.id, vote === 'yes' ? 'confirmed' : 'left')
  if (vote === 'yes' && room.nextRoomCode && rematchRoomFor(registry, room.nextRoomCode) === room) {
    expectPlayer(registry.rooms.get(room.nextRoomCode), seat)
  }
  room.reactionCount += 1
  // Votes on a rematch are sent as reactions, and clients distinguish votes by their time. Two reactions must therefore
  // not have the same time.
  const atMs = Math.max(room.context.now(), room.lastReactionAtMs + 1)
  room.lastReactionAtMs = atMs
  room.context.saveRoom(room)
  broadcast(room, {
    type: 'ROOM_REACTION_MESSAGE',
    reactionId: room.reactionCount,
    fromPlayerId: seat.id,
    glyph,
    sentAt: new Date(atMs).toISOString(),
  })
  if (code || vote) room.changed()
}

type Signal = { toPlayerId: SeatId; voiceKind: 'offer' | 'answer' | 'ice'; voicePayload: string }

export function passVoiceSignal({ room, seat }: SeatedPlayer, { toPlayerId, voiceKind, voicePayload }: Signal): void {
  const listener = room.seats[toPlayerId]
  ensure(!room.voiceDisabled && listener?.connection && listener !== seat, 'notAllowed')
  const { now, settings } = room.context
  ensure(seat.voiceBytes.take(now() / settings.clockScale, Buffer.byteLength(voicePayload)), 'rateLimited')
  // If the listener's connection is slow, the signalling data can be discarded, because the sender repeats it until it
  // gets an answer.
  if (listener.connection.isBehind) return
  listener.connection.send({
    type: 'ROOM_VOICE_SIGNAL',
    fromPlayerId: seat.id,
    toPlayerId,
    voiceKind,
    voicePayload,
    sentAt: serverTimestamp(room),
  })
}

export function disableVoice({ room, seat }: SeatedPlayer): void {
  ensure(room.host === seat.id, 'hostOnly')
  if (room.voiceDisabled) return
  room.voiceDisabled = { byPlayerId: seat.id, sentAt: serverTimestamp(room) }
  room.context.saveRoom(room)
  broadcast(room, { type: 'ROOM_VOICE_DISABLED_BY_HOST', ...room.voiceDisabled })
}
