// @vitest-environment happy-dom
import { act, renderHook } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { useMutedSeats } from './mutedSeats'
import { createVoiceChat } from './voiceChat'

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

test('a microphone that was interrupted by a phone call is requested again while the button is held', async () => {
  const newTrack = () => ({ enabled: true, muted: false, stop: vi.fn(), onmute: () => {} })
  const [first, second] = [newTrack(), newTrack()]
  const streams = [first, second].map((track) => ({ getAudioTracks: () => [track], getTracks: () => [track] }))
  vi.stubGlobal('navigator', { mediaDevices: { getUserMedia: async () => streams.shift() } })
  vi.stubGlobal('RTCPeerConnection', class {})
  const socket = { requestIceServers: async () => null, sendVoiceSignal: vi.fn(), sendTalking: vi.fn() }
  const chat = createVoiceChat({ roomId: 'ABC234', selfSeat: 'P1', socket, onLevel() {} })
  const close = chat.open()
  await chat.requestMicPermission()
  chat.setPushToTalkActive(true)
  expect([first.enabled, chat.state().isTransmitting]).toEqual([true, true])
  expect(socket.sendTalking).toHaveBeenCalledWith('ABC234')

  first.muted = true
  first.onmute()
  expect(chat.state().isTransmitting).toBe(false)
  chat.setPushToTalkActive(false)
  chat.setPushToTalkActive(true)
  await vi.waitFor(() => expect([second.enabled, chat.state().isTransmitting]).toEqual([true, true]))
  expect(first.stop).toHaveBeenCalled()
  chat.setPushToTalkActive(false)
  expect([second.enabled, chat.state().isTransmitting]).toEqual([false, false])
  close()
})

test('a muted player stays muted when the page is reloaded, but not at the next table', () => {
  const firstHook = renderHook(() => useMutedSeats('ABC234'))
  act(() => firstHook.result.current.setMuted('P2', true))
  act(() => firstHook.result.current.setMuted('P3', true))
  act(() => firstHook.result.current.setMuted('P3', false))
  firstHook.unmount()
  expect(renderHook(() => useMutedSeats('ABC234')).result.current.muted).toEqual(['P2'])
  expect(renderHook(() => useMutedSeats('DEF567')).result.current.muted).toEqual([])
})
