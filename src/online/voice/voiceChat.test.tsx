// @vitest-environment happy-dom
import { act, renderHook } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { SeatId } from '../../engine/rules/seats'
import type { RoomPlayer } from '../../engine/wire/roomSnapshots'
import { createVoiceChat } from './voiceChat'
import { continueVoiceChoices, usePeerMuted } from './voiceChoices'
import { UNMUTED_SEATS } from './voiceSettings'

// The voice chat logs its events.
beforeEach(() => vi.spyOn(console, 'debug').mockReturnValue())
afterEach(() => vi.unstubAllGlobals())

test('a browser without WebRTC does not ask for the microphone, and the player reads why', async () => {
  const getUserMedia = vi.fn()
  vi.stubGlobal('navigator', { mediaDevices: { getUserMedia } })
  const socket = { requestIceServers: vi.fn(), sendVoiceSignal: vi.fn(), sendTalking: vi.fn() }
  const chat = createVoiceChat({ roomId: 'ABC234', selfSeat: 'P1', socket, onLevel() {} })
  const close = chat.open()
  chat.updateOtherSeats(['P2'])
  expect(await chat.requestMicPermission()).toBe('unsupported')
  expect(chat.state().permission).toBe('unsupported')
  expect(getUserMedia).not.toHaveBeenCalled()
  close()
})

type FakeTrack = ReturnType<typeof newTrack>
const newTrack = () => ({
  enabled: true,
  muted: false,
  stop: vi.fn(),
  onmute() {},
  onunmute() {},
  onended() {},
})

/** Opens the voice chat of a table. Each request for the microphone returns the next track. */
function openChat(roomId: string, tracks: FakeTrack[]) {
  const streams = tracks.map((track) => ({ getAudioTracks: () => [track], getTracks: () => [track] }))
  vi.stubGlobal('navigator', { mediaDevices: { getUserMedia: async () => streams.shift() } })
  vi.stubGlobal(
    'RTCPeerConnection',
    class {
      close() {}
    },
  )
  const socket = { requestIceServers: vi.fn(async () => null), sendVoiceSignal: vi.fn(), sendTalking: vi.fn() }
  const chat = createVoiceChat({ roomId, selfSeat: 'P1', socket, onLevel() {} })
  return { chat, socket, close: chat.open() }
}

test('a microphone that was interrupted by a phone call is requested again while the button is held', async () => {
  const [first, second] = [newTrack(), newTrack()]
  const { chat, socket, close } = openChat('ABC234', [first, second])
  await chat.requestMicPermission()
  chat.setPushToTalkActive(true)
  expect([first.enabled, chat.state().isTransmitting]).toEqual([true, true])
  expect(socket.sendTalking).toHaveBeenCalledWith('ABC234')

  first.muted = true
  first.onmute()
  expect(chat.state()).toMatchObject({ isTransmitting: false, isMicrophoneMuted: true })
  chat.setPushToTalkActive(false)
  chat.setPushToTalkActive(true)
  await vi.waitFor(() => expect([second.enabled, chat.state().isTransmitting]).toEqual([true, true]))
  expect(first.stop).toHaveBeenCalled()
  chat.setPushToTalkActive(false)
  expect([second.enabled, chat.state().isTransmitting]).toEqual([false, false])
  close()
})

test.each<[string, (track: FakeTrack) => void]>([
  [
    'a phone call',
    (track) => {
      track.onmute()
      track.onunmute()
    },
  ],
  ['being unplugged', (track) => track.onended()],
])('after %s, a microphone that was switched on by a key stays silent until the next press', async (_, interrupt) => {
  const [first, second] = [newTrack(), newTrack()]
  const { chat, close } = openChat('ABC234', [first, second])
  await chat.requestMicPermission()
  chat.setPushToTalkActive(true)
  interrupt(first)
  expect([first.enabled, chat.state().isTransmitting]).toEqual([false, false])
  await chat.requestMicPermission()
  expect([second.enabled, chat.state().isTransmitting]).toEqual([false, false])
  close()
})

test('nothing connects the players before voice chat is switched on at this table; a reload keeps it on', async () => {
  const first = openChat('DEF567', [newTrack()])
  first.chat.updateOtherSeats(['P2'])
  expect(first.socket.requestIceServers).not.toHaveBeenCalled()
  await first.chat.requestMicPermission()
  expect(first.socket.requestIceServers).toHaveBeenCalled()
  first.close()
  const reloaded = openChat('DEF567', [])
  expect(reloaded.socket.requestIceServers).toHaveBeenCalled()
  reloaded.close()
  const nextTable = openChat('GHJ678', [])
  expect(nextTable.socket.requestIceServers).not.toHaveBeenCalled()
  nextTable.close()
})

test('in a rematch, voice chat goes on with the same players, also on other seats; a newcomer is connected when the player talks', async () => {
  const firstMatch = openChat('KLM789', [newTrack()])
  await firstMatch.chat.requestMicPermission()
  firstMatch.close()
  const hook = renderHook(() => usePeerMuted('KLM789'))
  act(() => hook.result.current.setPeerMuted('P4', true))

  const player = (playerId: SeatId, seatBefore?: SeatId): RoomPlayer => ({
    ...{ playerId, displayName: playerId, teamId: 'TeamA', handSize: 8 },
    ...{ ready: true, connected: true, isBot: false, botTookOver: false },
    ...(seatBefore && { previousSeat: { roomId: 'KLM789', playerId: seatBefore } }),
  })
  const players = [player('P1', 'P1'), player('P2', 'P4'), player('P3', 'P2'), player('P4')]
  continueVoiceChoices({ roomId: 'NPQ234', players }, 'P1')
  const { chat, close } = openChat('NPQ234', [newTrack()])
  chat.updateOtherSeats(['P2', 'P3', 'P4'])
  // The calls fail here, because this test has no network.
  await vi.waitFor(() => expect(chat.state().peerStatus).toMatchObject({ P2: 'failed', P3: 'failed', P4: 'idle' }))
  expect(renderHook(() => usePeerMuted('NPQ234')).result.current.peerMuted).toEqual({ ...UNMUTED_SEATS, P2: true })
  chat.setPushToTalkActive(true)
  await vi.waitFor(() => expect(chat.state().peerStatus.P4).toBe('failed'))
  close()
})

test('a muted player stays muted when the page is reloaded, but not at the next table', () => {
  const firstHook = renderHook(() => usePeerMuted('ABC234'))
  act(() => firstHook.result.current.setPeerMuted('P2', true))
  act(() => firstHook.result.current.setPeerMuted('P3', true))
  act(() => firstHook.result.current.setPeerMuted('P3', false))
  firstHook.unmount()
  const peerMutedAt = (roomId: string) => renderHook(() => usePeerMuted(roomId)).result.current.peerMuted
  expect(peerMutedAt('ABC234')).toEqual({ ...UNMUTED_SEATS, P2: true })
  expect(peerMutedAt('DEF567')).toEqual(UNMUTED_SEATS)
})
