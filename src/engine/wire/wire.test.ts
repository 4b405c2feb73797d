/*
 * Checks what the application accepts from the game server and what it sends there. Incoming
 * frames go straight into the parsers as plain objects, and outgoing chat texts, reactions and
 * command ids are checked by value. Only the last test replaces a global, and it restores it at
 * its end.
 */
import { describe, expect, it, vi } from 'vitest'
import { cleanChatText, MAX_CHAT_LENGTH } from './chatText'
import { isSendableReaction } from './reactions'
import { parseRematchRoomCode } from './rematch'
import { newCommandId } from './requestIds'
import { readChatMessage, readPublicSnapshot, readReply } from './serverFrames'

describe('frames from the game server', () => {
  it('are parsed part by part, with validated types', () => {
    const chat = { type: 'ROOM_CHAT_MESSAGE', chatId: 3, fromPlayerId: 'P2', text: 'hi', sentAt: 'now' }
    // `more` and `type` are missing from the result because `v.object` keeps only the keys of its
    // schema.
    expect(readChatMessage({ ...chat, more: 1 })).toEqual({ chatId: 3, fromPlayerId: 'P2', text: 'hi', sentAt: 'now' })
    expect(readChatMessage({ ...chat, chatId: '3' })).toBeNull()
    expect(readChatMessage(null)).toBeNull()

    // A reply needs a non-empty `requestId`, but `readPublicSnapshot` looks only at its own field,
    // so it still finds the state in a frame that is no valid reply.
    const withoutId = { type: 'OK', publicSnapshot: { phase: 'LOBBY' } }
    expect(readReply(withoutId)).toBeNull()
    expect(readPublicSnapshot(withoutId)).toEqual({ phase: 'LOBBY' })
    expect(readPublicSnapshot({ type: 'OK', publicSnapshot: null })).toBeNull()
    // An invalid field is dropped, and the rest of the response stays valid.
    expect(readReply({ type: 'OK', requestId: 'a', playerId: 'P9', reconnectToken: 't' })).toMatchObject({
      requestId: 'a',
      playerId: undefined,
      reconnectToken: 't',
    })
    // `'yes'` is no boolean, so `turnEnabled` falls back to undefined, which `toEqual` treats like
    // a missing key.
    const ice = { type: 'ICE_SERVERS', requestId: 'i', iceServers: [{ urls: 'stun:a' }], turnEnabled: 'yes' }
    expect(readReply(ice)).toEqual({ type: 'ICE_SERVERS', requestId: 'i', iceServers: [{ urls: 'stun:a' }] })
  })
})

it('sends only chat messages and reactions that the server accepts', () => {
  expect(
    ['  hi  ', '   ', 'a\tb', 'x'.repeat(MAX_CHAT_LENGTH + 1), 'x'.repeat(MAX_CHAT_LENGTH)].map(
      (text) => cleanChatText(text)?.length,
    ),
  ).toEqual([2, undefined, undefined, undefined, MAX_CHAT_LENGTH])
  // Sinhala keeps all its marks; a stack of accents is cut to four.
  expect(['ක්‍රෝධය', `Z${'\u0301'.repeat(90)}!`].map(cleanChatText)).toEqual(['ක්‍රෝධය', `Z${'\u0301'.repeat(4)}!`])
  expect(['👍', '🐸', 'RM:yes', 'RM:maybe', 'RC:ABC123', 'RC:abc123', 'RC:ABC'].map(isSendableReaction)).toEqual([
    true,
    false,
    true,
    false,
    true,
    false,
    false,
  ])
  expect(parseRematchRoomCode('RC: ABC123 ')).toBe('ABC123')
})

it('creates UUIDs as command ids in browsers without `randomUUID`', () => {
  const form = /^[0-9a-f]{8}-[0-9a-f]{4}-4[0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}$/
  expect(newCommandId()).toMatch(form)
  const { getRandomValues } = crypto
  // The stub has no `randomUUID`. `getRandomValues` must stay bound to the real `crypto`, because
  // it throws when called on another object.
  vi.stubGlobal('crypto', { getRandomValues: getRandomValues.bind(crypto) })
  expect(newCommandId()).toMatch(form)
  vi.unstubAllGlobals()
})
