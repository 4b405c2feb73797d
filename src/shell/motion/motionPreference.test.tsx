// @vitest-environment happy-dom
import { act, cleanup, render, screen } from '@testing-library/react'
import { afterEach, expect, test } from 'vitest'
import { prefersReducedMotion, usePrefersReducedMotion } from '../hooks/useMediaQuery'
import { applyMotionPreference, motionPreference } from './motionPreference'

afterEach(cleanup)

const Watcher = () => <p>{usePrefersReducedMotion() ? 'still' : 'moving'}</p>

test('the reduced motion setting applies at once in scripts and style sheets, and is restored after a reload', async () => {
  const stop = applyMotionPreference()
  render(<Watcher />)
  expect([prefersReducedMotion(), screen.getByRole('paragraph').textContent]).toEqual([false, 'moving'])
  await act(async () => void motionPreference.write({ reduced: true }))
  expect([prefersReducedMotion(), screen.getByRole('paragraph').textContent]).toEqual([true, 'still'])

  stop()
  document.documentElement.removeAttribute('data-reduced-motion')
  applyMotionPreference()()
  expect(prefersReducedMotion()).toBe(true)
})
