// @vitest-environment happy-dom
import { renderHook } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { updateMusicPrefs } from './musicPrefs'
import { useMusicTrack } from './useMusicTrack'

test('audio starts only after the player has turned the music on, and the requested track is composed', () => {
  const events: unknown[] = []
  vi.stubGlobal(
    'AudioContext',
    class {
      state = 'running'
      constructor() {
        events.push('audio')
      }
    },
  )
  vi.stubGlobal(
    'Worker',
    class {
      /**
       * The fake worker records the requested track and never answers, so the test ends at the
       * request and needs no rendered loop.
       */
      postMessage = (track: unknown) => events.push(track)
    },
  )
  updateMusicPrefs({ muted: true })
  renderHook(() => useMusicTrack('main_theme_loop'))
  // The touch changes nothing while music is muted, because the audible volume is 0. Unmuting
  // later triggers the start through the settings subscription, without a second touch.
  window.dispatchEvent(new Event('pointerdown'))
  expect(events).toEqual([])
  updateMusicPrefs({ muted: false })
  expect(events).toEqual(['audio', 'main_theme_loop'])
})
