// @vitest-environment happy-dom
import { afterEach, expect, test, vi } from 'vitest'
import { openNativeMicSettings, requestNativeMicPermission } from './micPermission'
import { type VoiceButtonState, voiceButtonState } from './voiceRules'
import { IDLE_PEER_STATES } from './voiceSettings'
import { voiceStatusLabel } from './voiceStatusLabel'

// biome-ignore lint/suspicious/noThenProperty: the phone's plugin objects answer to every name
const plugin = vi.hoisted(() => ({ request: vi.fn(), openSettings: vi.fn(), then: vi.fn() }))
vi.mock('@capacitor/core', () => ({ registerPlugin: () => plugin }))

/** Simulates the phone app with a plugin that has these methods. */
function inPhoneApp(...methods: string[]) {
  const PluginHeaders = [{ name: 'Velmora304MicPermission', methods: methods.map((name) => ({ name })) }]
  vi.stubGlobal('Capacitor', { isNativePlatform: () => true, PluginHeaders })
}

afterEach(() => {
  vi.unstubAllGlobals()
  vi.resetAllMocks()
})

test('a browser asks for microphone access itself, and has no settings page to open', async () => {
  expect(await requestNativeMicPermission()).toBe('granted')
  expect(await openNativeMicSettings()).toBe('unavailable')
})

test.each([
  [{ state: 'denied' }, 'denied'],
  [{ state: 'perhaps' }, 'unavailable'],
  [undefined, 'unavailable'],
])('the phone answers %j', async (result, permission) => {
  inPhoneApp('check', 'request')
  plugin.request.mockResolvedValue(result)
  expect(await requestNativeMicPermission()).toBe(permission)
})

test('only methods that the plugin has are called, and its errors are caught', async () => {
  inPhoneApp('request', 'openSettings')
  plugin.request.mockResolvedValue({ state: 'granted' })
  expect(await requestNativeMicPermission()).toBe('unavailable')
  inPhoneApp('check', 'request')
  plugin.openSettings.mockResolvedValue({ state: 'opened' })
  expect(await openNativeMicSettings()).toBe('unavailable')
  inPhoneApp('check', 'request', 'openSettings')
  expect(await openNativeMicSettings()).toBe('opened')
  plugin.request.mockRejectedValue(new Error('no activity'))
  expect(await requestNativeMicPermission()).toBe('unavailable')
})

const quiet = {
  isDisabledByHost: false,
  permission: 'granted',
  isTransmitting: false,
  anyPeerConnecting: false,
} as const
test.each<[Partial<Parameters<typeof voiceButtonState>[0]>, VoiceButtonState]>([
  [{ isDisabledByHost: true, isTransmitting: true }, 'blocked'],
  [{ permission: 'device-error' }, 'blocked'],
  [{ isTransmitting: true, anyPeerConnecting: true }, 'transmitting'],
  [{ anyPeerConnecting: true }, 'connecting'],
  [{}, 'armed'],
  [{ permission: 'requesting' }, 'connecting'],
  [{ permission: 'idle' }, 'idle'],
])('push to talk with %j is %s', (talk, state) => expect(voiceButtonState({ ...quiet, ...talk })).toBe(state))

const withFriend = {
  ...quiet,
  areVoicesOff: false,
  isMicrophoneMuted: false,
  peerStatus: IDLE_PEER_STATES,
  connectedCount: 1,
  otherSeatCount: 1,
}
test.each<[Partial<Parameters<typeof voiceStatusLabel>[0]>, string]>([
  [{ areVoicesOff: true, permission: 'denied' }, 'Voices off · you hear nobody'],
  [{ isMicrophoneMuted: true }, 'Mic muted on this device'],
  [{ isTransmitting: true, connectedCount: 0 }, 'Talking · nobody hears you yet'],
  [{ isTransmitting: true }, 'Talking · 1/1 listening'],
])('with %j the player reads "%s"', (change, text) =>
  expect(voiceStatusLabel({ ...withFriend, ...change }).text).toBe(text),
)
