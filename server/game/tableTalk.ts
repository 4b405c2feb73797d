import type { SeatId } from '../../src/engine/rules/seats'
import { cleanChatText, LONGEST_CHAT_LOG } from '../../src/engine/wire/chatText'
import { isSendableReaction, parseRematchRoomCode, parseRematchVote } from '../../src/engine/wire/reactions'
import type { ServerFrame } from '../../src/engine/wire/serverFrames'
import { type Hall, meetingAt } from './hall/hall'
import { demand } from './refusal'
import { expectGuest } from './reunion'
import { freeSeatsOf, type Held, keepVote, peopleOf, type Room, tellEverybody } from './room'
import { tellChats } from './snapshots'
import { textFrame } from './textFrame'

/** Reactions and voice signals are only forwarded. Chat messages and votes on a rematch are saved. */

const sentNow = (room: Room) => new Date(room.house.now()).toISOString()

export function chat({ room, seat }: Held, { chatText }: { chatText: string }): void {
  const text = cleanChatText(chatText)
  demand(text, 'invalidRequest')
  room.chatCount += 1
  const chatId = room.chatCount
  const message: ServerFrame = { type: 'ROOM_CHAT_MESSAGE', chatId, fromPlayerId: seat.id, text, sentAt: sentNow(room) }
  room.chats = [...room.chats, { chatId, frame: textFrame(JSON.stringify(message)) }].slice(-LONGEST_CHAT_LOG)
  room.house.keep(room)
  for (const person of peopleOf(room)) tellChats(room, person)
}

export function react({ room, seat }: Held, { reactionGlyph: glyph }: { reactionGlyph: string }, hall: Hall): void {
  demand(isSendableReaction(glyph), 'invalidRequest')
  const code = parseRematchRoomCode(glyph)
  if (code) {
    demand(room.host === seat.id, 'hostOnly')
    // Pages follow the code immediately, so sending one during a match would move everybody away from the table.
    demand(room.overAtMs !== null, 'notAllowed')
    if (!room.successor) {
      room.leftBehind = freeSeatsOf(room)
      room.successor = code
      room.successorHost = seat.id
      room.successorNamedAtMs = performance.timeOrigin + performance.now()
    }
  }
  const vote = parseRematchVote(glyph)
  if (vote && room.overAtMs !== null) keepVote(room, seat.id, vote === 'yes' ? 'confirmed' : 'left')
  if (vote === 'yes' && room.successor && meetingAt(hall, room.successor) === room) {
    expectGuest(hall.rooms.get(room.successor), seat)
  }
  room.reactionCount += 1
  // Pages identify votes by their time, so two reactions must not have the same one.
  const atMs = Math.max(room.house.now(), room.lastReactionAtMs + 1)
  room.lastReactionAtMs = atMs
  room.house.keep(room)
  tellEverybody(room, {
    type: 'ROOM_REACTION_MESSAGE',
    reactionId: room.reactionCount,
    fromPlayerId: seat.id,
    glyph,
    sentAt: new Date(atMs).toISOString(),
  })
  if (code || vote) room.changed()
}

type Signal = { toPlayerId: SeatId; voiceKind: 'offer' | 'answer' | 'ice'; voicePayload: string }

export function passVoiceSignal({ room, seat }: Held, { toPlayerId, voiceKind, voicePayload }: Signal): void {
  const listener = room.seats[toPlayerId]
  demand(!room.voiceDisabled && listener?.link && listener !== seat, 'notAllowed')
  const { now, settings } = room.house
  demand(seat.voiceBytes.take(now() / settings.clockScale, Buffer.byteLength(voicePayload)), 'rateLimited')
  // Signals to a slow page can be discarded, because the sender repeats them until it gets an answer.
  if (listener.link.isBehind) return
  listener.link.send({
    type: 'ROOM_VOICE_SIGNAL',
    fromPlayerId: seat.id,
    toPlayerId,
    voiceKind,
    voicePayload,
    sentAt: sentNow(room),
  })
}

export function disableVoice({ room, seat }: Held): void {
  demand(room.host === seat.id, 'hostOnly')
  if (room.voiceDisabled) return
  room.voiceDisabled = { byPlayerId: seat.id, sentAt: sentNow(room) }
  room.house.keep(room)
  tellEverybody(room, { type: 'ROOM_VOICE_DISABLED_BY_HOST', ...room.voiceDisabled })
}
