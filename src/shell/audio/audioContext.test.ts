// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { withAudio } from './audioContext'

/** Behaves like an iPhone: audio can start only when a touch ends, and a phone call suspends it. */
class PhoneAudio {
  static isFingerLifting = false
  static last: PhoneAudio
  state = 'suspended'
  /**
   * Resolvers of the `resume` calls made outside a touch. They stay pending until a later call
   * succeeds.
   */
  private readonly waiting: (() => void)[] = []
  constructor() {
    PhoneAudio.last = this
  }
  resume(): Promise<void> {
    if (PhoneAudio.isFingerLifting) {
      this.state = 'running'
      // `splice(0)` empties the list while it is read, so each waiting call is resolved once.
      for (const resolve of this.waiting.splice(0)) resolve()
      return Promise.resolve()
    }
    return new Promise((resolve) => this.waiting.push(resolve))
  }
}

test('sounds play after the first touch, and again after a phone call', async () => {
  vi.stubGlobal('AudioContext', PhoneAudio)
  const sound = vi.fn()
  const tap = async () => {
    withAudio(sound)
    PhoneAudio.isFingerLifting = true
    window.dispatchEvent(new Event('pointerup'))
    PhoneAudio.isFingerLifting = false
    // Lets the callback that `withAudio` attached to the resumed promise run before the test
    // counts sounds.
    await Promise.resolve()
  }
  await tap()
  expect(sound).toHaveBeenCalledTimes(1)
  // Any state other than `running` must make `withAudio` wait and the touch listener resume the
  // same context.
  PhoneAudio.last.state = 'interrupted'
  await tap()
  expect(sound).toHaveBeenCalledTimes(2)
  vi.unstubAllGlobals()
})
