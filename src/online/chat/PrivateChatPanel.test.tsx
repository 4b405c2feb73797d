// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { type ComponentProps, useState } from 'react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import type { RoomChatMessage } from '../../engine/wire/serverFrames'
import { chatSenderLabel, relativeChatTime } from './chatEntries'
import { PrivateChatPanel } from './PrivateChatPanel'

beforeEach(() => {
  // The clock moves only when a test advances it, so message ages stay at `now` and the 8 seconds
  // pass at once.
  vi.useFakeTimers()
})
afterEach(() => {
  // Unmounts while the fake timers are still in place, so that timers of the panel are cleared on
  // the clock that started them.
  cleanup()
  vi.useRealTimers()
})

const at = (testId: string) => screen.getByTestId(testId)
/**
 * Sender, text and age run together without spaces: `BeaGG!now` is Bea, GG! and now.
 */
const log = () => at('private-chat-log').textContent

type ChatProps = ComponentProps<typeof PrivateChatPanel>

/**
 * Holds the open state, which the panel expects from its parent.
 */
function Chat(props: Pick<ChatProps, 'chatLog' | 'sendChat' | 'onUnreadChange' | 'disabled' | 'hasEnded'>) {
  const [isOpen, onOpenChange] = useState(false)
  const names = { P2: ' ', P3: 'Bea' }
  return (
    <PrivateChatPanel roomId="TABLE1" localPlayerId="P1" seatNames={names} {...{ isOpen, onOpenChange }} {...props} />
  )
}

/** The test plays as P1. P2 has no name. */
function openChat({ firstId = 1 } = {}) {
  const sendChat = vi.fn(() => true)
  const onUnreadChange = vi.fn()
  let chatLog: RoomChatMessage[] = []
  // Reads `chatLog` at the time of the call, so a changed log shows up only after another
  // `rerender`.
  const panel = (disabled = false) => <Chat {...{ chatLog, sendChat, onUnreadChange, disabled }} />
  const { rerender } = render(panel())
  return {
    sendChat,
    onUnreadChange,
    receive(fromPlayerId: string, text: string) {
      // Ids count up from `firstId`: with 41, the messages get 41, 42 and so on.
      const message = { chatId: firstId + chatLog.length, fromPlayerId, text, sentAt: new Date().toISOString() }
      chatLog = [...chatLog, message]
      rerender(panel())
    },
    dropLine: () => rerender(panel(true)),
  }
}

it('after the table has closed, messages can only be read', () => {
  const chatLog = [{ chatId: 1, fromPlayerId: 'P3', text: 'Good night', sentAt: '' }]
  render(<Chat chatLog={chatLog} sendChat={() => false} hasEnded />)
  fireEvent.click(at('private-chat-toggle'))
  expect(log()).toBe('BeaGood night')
  expect(screen.queryAllByRole('textbox')).toEqual([])
  // The buttons for closing are the only ones left, so there is nothing to send or retry with.
  expect(screen.getAllByRole('button', { name: 'Close chat' })).toEqual(screen.getAllByRole('button'))
})

it('a sent message is shown at once, and replaced when the server returns it', () => {
  const { sendChat, receive } = openChat()
  fireEvent.click(at('private-chat-toggle'))
  fireEvent.change(at('private-chat-input'), { target: { value: '  Hello all ' } })
  fireEvent.click(at('private-chat-emote-gg-'))
  expect(log()).toBe('YouGG!Sending…')
  // Sending an emote leaves the half-written message alone.
  expect(at('private-chat-input')).toHaveProperty('value', '  Hello all ')
  // The same text from another player must not replace the echo. Only the message from P1 below
  // does.
  receive('P3', 'GG!')
  expect(log()).toBe('BeaGG!nowYouGG!Sending…')
  receive('P1', 'GG!')
  expect(log()).toBe('BeaGG!nowYouGG!now')

  fireEvent.click(at('private-chat-send'))
  expect(sendChat).toHaveBeenLastCalledWith('TABLE1', 'Hello all')
  expect(at('private-chat-input')).toHaveProperty('value', '')
  expect(at('private-chat-send')).toHaveProperty('disabled', true)
})

it('a message that was lost is marked, and a tap sends it again', () => {
  const { sendChat, receive } = openChat()
  fireEvent.click(at('private-chat-toggle'))
  fireEvent.click(at('private-chat-emote-gg-'))
  // After 8 seconds without an answer from the server, the message counts as lost.
  act(() => vi.advanceTimersByTime(8000))
  // The retry is refused at once, so the entry stays marked as failed and can be tapped again.
  sendChat.mockReturnValue(false)
  fireEvent.click(screen.getByText("Couldn't send · tap to retry"))
  expect(log()).toBe("YouGG!Couldn't send · tap to retry")
  sendChat.mockReturnValue(true)
  fireEvent.click(screen.getByText("Couldn't send · tap to retry"))
  expect(log()).toBe('YouGG!Sending…')
  // The calls are the emote itself, the refused retry and the accepted one.
  expect(sendChat).toHaveBeenCalledTimes(3)
  receive('P1', 'GG!')
  // The time limit of the retry passes after the message has come back, and must not mark it as
  // failed.
  act(() => vi.advanceTimersByTime(8000))
  expect(log()).toBe('YouGG!now')
})

it('a message that arrives late is not offered for sending again', () => {
  const { receive } = openChat()
  fireEvent.click(at('private-chat-toggle'))
  receive('P3', 'Another one?')
  fireEvent.change(at('private-chat-input'), { target: { value: 'Yes' } })
  fireEvent.click(at('private-chat-send'))
  act(() => vi.advanceTimersByTime(8000))
  expect(log()).toContain("YouYesCouldn't send · tap to retry")
  // The echo is already marked as failed here. The late message still replaces it, which keeps the
  // player from sending the text twice.
  receive('P1', 'Yes')
  expect(log()).toMatch(/YouYesnow$/)
})

it('pasted text is cleaned up as on the server, so that the returned message is recognised', () => {
  const { sendChat, receive } = openChat()
  fireEvent.click(at('private-chat-toggle'))
  // The invisible characters at both ends are removed and the tab becomes a space.
  fireEvent.change(at('private-chat-input'), { target: { value: '\u200bMeet\tat nine\u202c' } })
  fireEvent.click(at('private-chat-send'))
  expect(sendChat).toHaveBeenLastCalledWith('TABLE1', 'Meet at nine')
  receive('P1', 'Meet at nine')
  // An echo that kept the pasted text would not match the returned message, and both would be
  // shown.
  expect(log()).toBe('YouMeet at ninenow')
})

it('no message can be sent while the connection is down', () => {
  const { sendChat, dropLine } = openChat()
  fireEvent.click(at('private-chat-toggle'))
  fireEvent.change(at('private-chat-input'), { target: { value: 'Hello' } })
  dropLine()
  // Submits the form directly, so the disabled button is not what stops the message.
  fireEvent.submit(at('private-chat-input'))
  fireEvent.click(at('private-chat-emote-thank-you'))
  expect(sendChat).not.toHaveBeenCalled()
  expect(at('private-chat-input')).toHaveProperty('placeholder', 'Reconnecting…')
})

it('the closed panel counts unread messages, also after a long conversation', () => {
  // The ids start at 41 to show that the count does not depend on them: the first message still
  // gives 1.
  const { onUnreadChange, receive } = openChat({ firstId: 41 })
  receive('P2', 'Is anybody there?')
  expect(at('private-chat-unread').textContent).toBe('1')
  for (let i = 0; i < 11; i++) receive('P2', 'Hello?')
  expect(at('private-chat-unread').textContent).toBe('9+')
  // 1 and 11 messages make 12. The badge stops at `9+`, but the callback gets the exact number.
  expect(onUnreadChange).toHaveBeenLastCalledWith(12)
  fireEvent.click(at('private-chat-toggle'))
  // Arrives while the panel is open, so it is not unread after closing.
  receive('P3', 'Yes')
  fireEvent.keyDown(at('private-chat-input'), { key: 'Escape' })
  expect(at('private-chat-panel').dataset.open).toBe('false')
  expect(screen.queryByTestId('private-chat-unread')).toBeNull()
})

it('each message shows its sender and age', () => {
  const now = Date.parse('2026-06-13T12:00:00Z')
  const ago = (minutes: number) => relativeChatTime(new Date(now - minutes * 60_000).toISOString(), now)
  // A time in the future counts as `now`, and so does 0.98 minutes, or 58.8 seconds. Ages are
  // rounded down: 61 minutes give 1 hour, 1439 minutes give 23 hours, and 1500 minutes give 1 day.
  expect([-5, 0.98, 1, 59, 61, 24 * 60 - 1, 25 * 60].map(ago)).toEqual([
    'now',
    'now',
    '1m ago',
    '59m ago',
    '1h ago',
    '23h ago',
    '1d ago',
  ])
  // A time that cannot be read gives no age.
  expect(relativeChatTime('soon', now)).toBe('')
  // P2 has a name of only a space, so the seat number is used. `host` is not a seat and is shown
  // unchanged.
  expect(['P3', 'P2', 'host'].map((seat) => chatSenderLabel(seat, { P2: ' ', P3: 'Bea' }))).toEqual([
    'Bea',
    'Seat 2',
    'host',
  ])
})
