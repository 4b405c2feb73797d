// @vitest-environment happy-dom
import { afterEach, expect, test, vi } from 'vitest'
import { getNativePlatform, isNativeOrProofNative, isNativeRuntime, isNativeShell } from './bridge'

afterEach(() => {
  vi.unstubAllGlobals()
  localStorage.clear()
  window.history.replaceState(null, '', '/')
})

const answers = () => [isNativeRuntime(), getNativePlatform(), isNativeOrProofNative(), isNativeShell()]
const app = (platform: string) => ({ isNativePlatform: () => true, getPlatform: () => platform })

test.each([
  ['a browser', '/', undefined, [false, 'web', false, false]],
  ['?proof=native', '/?proof=native', undefined, [false, 'web', true, false]],
  ['?native=1', '/?native=1', undefined, [false, 'web', false, true]],
  ['the Android app', '/', app('android'), [true, 'android', true, true]],
  ['the iPhone app', '/', app('ios'), [true, 'ios', true, true]],
  [
    'a bridge that throws',
    '/',
    {
      isNativePlatform: () => {
        throw new Error()
      },
    },
    [false, 'web', false, false],
  ],
])('%s', (_name, url, bridge, expected) => {
  window.history.replaceState(null, '', url)
  vi.stubGlobal('Capacitor', bridge)
  expect(answers()).toEqual(expected)
})

test('the stored setting makes a browser start like the phone app, and changes nothing else', () => {
  localStorage.setItem('velmora304:native-shell', '1')
  expect(answers()).toEqual([false, 'web', false, true])
})
