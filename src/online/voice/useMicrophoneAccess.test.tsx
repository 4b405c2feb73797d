// @vitest-environment happy-dom
import { act, renderHook } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { useMicrophoneAccess } from './useMicrophoneAccess'
import type { VoiceChat } from './useVoiceChat'

// Removes the stubbed `Capacitor`, so that it does not leak into the next case.
afterEach(() => vi.unstubAllGlobals())

test.each([
  ['a browser', undefined],
  ['a phone app that cannot open the settings', { isNativePlatform: () => true }],
])('in %s, the second tap after a denial explains how to allow the microphone', async (_place, Capacitor) => {
  vi.stubGlobal('Capacitor', Capacitor)
  const requestMicPermission = vi.fn()
  // Holds just the two fields that the hook reads.
  const voice = { permission: 'denied', requestMicPermission } as Partial<VoiceChat> as VoiceChat
  const { result } = renderHook(() => useMicrophoneAccess(voice))
  await act(async () => result.current.enter())
  // The first tap only requests access again, without a dialog.
  expect([requestMicPermission.mock.calls.length, result.current.question]).toEqual([1, null])
  // The result of opening the settings arrives in a promise, so the asynchronous `act` lets it
  // settle before `question` is read.
  await act(async () => result.current.enter())
  expect(result.current.question).toBe('blocked')
})
