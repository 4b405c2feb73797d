// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { createVoiceChat } from './voiceChat'

test('where the browser knows no calls, the microphone is not asked for, and the player is told why', async () => {
  const getUserMedia = vi.fn()
  vi.stubGlobal('navigator', { mediaDevices: { getUserMedia } })
  const socket = { requestIceServers: vi.fn(), sendVoiceSignal: vi.fn() }
  const chat = createVoiceChat({ roomId: 'ABC234', selfSeat: 'P1', socket, onLevel() {} })
  const close = chat.open()
  chat.keep(['P2'])
  expect(await chat.requestMicPermission()).toBe('unsupported')
  expect(chat.state().permission).toBe('unsupported')
  expect(getUserMedia).not.toHaveBeenCalled()
  close()
  vi.unstubAllGlobals()
})
