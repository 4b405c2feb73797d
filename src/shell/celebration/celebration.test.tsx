// @vitest-environment happy-dom
import { act, cleanup, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { AnimatedNumber } from './AnimatedNumber'
import { ConfettiTrigger } from './ConfettiTrigger'
import { createParticles, moveParticle, particleCount } from './confettiParticles'
import { CONFETTI_PRESETS } from './confettiPresets'
import { fireConfetti } from './fireConfetti'

const bursts = () => document.querySelectorAll('[data-testid="confetti-overlay"]').length

beforeEach(() => {
  vi.useFakeTimers({ now: 0 })
  const nothing = new Proxy({}, { get: () => () => {}, set: () => true })
  vi.spyOn(HTMLCanvasElement.prototype, 'getContext').mockReturnValue(nothing as never)
})

afterEach(() => {
  cleanup()
  vi.restoreAllMocks()
  vi.useRealTimers()
})

test.each([
  ['match', 1.3, 844, 390, 238],
  ['match', 1.3 * 0.65, 844, 390, 211],
  ['match', 1.3 * 0.45, 844, 390, 195],
  ['trick', 1, 1920, 1080, 120],
  ['trick', 0.4, 1920, 1080, 84],
] as const)('%s confetti with intensity %d on %dx%d has %d particles', (variant, intensity, width, height, count) => {
  expect(particleCount(CONFETTI_PRESETS[variant], intensity, { width, height })).toBe(count)
})

test('sparkles fly in all directions and slow down without falling', () => {
  const sparkles = createParticles(CONFETTI_PRESETS.sparkle, 40, { x: 0, y: 0 }, 1, 0)
  const speed = () => Math.max(...sparkles.map(({ vx, vy }) => Math.hypot(vx, vy)))
  expect(new Set(sparkles.map(({ vx, vy }) => `${vx > 0}${vy > 0}`)).size).toBe(4)
  const before = speed()
  for (const sparkle of sparkles) moveParticle(sparkle, 0.05, true)
  expect(speed()).toBeCloseTo(before * 0.9 ** 3)
})

test('a match ends with three bursts, whose canvases are removed after the last particle', () => {
  fireConfetti({ variant: 'match' })
  expect(bursts()).toBe(1)
  vi.advanceTimersByTime(720)
  expect(bursts()).toBe(3)
  vi.advanceTimersByTime(3700)
  expect(bursts()).toBe(0)
})

test('paper confetti starts near both side edges', () => {
  const places: number[] = []
  const context = new Proxy({}, { get: (_, name) => (name === 'translate' ? (x: number) => places.push(x) : vi.fn()) })
  vi.spyOn(HTMLCanvasElement.prototype, 'getContext').mockReturnValue(context as CanvasRenderingContext2D)
  const end = fireConfetti({ variant: 'match' })
  vi.advanceTimersByTime(100)
  end()
  const { innerWidth: width } = window
  expect(places.length).toBeGreaterThan(100)
  expect(places.filter((x) => x > width * 0.35 && x < width * 0.65)).toEqual([])
})

test('stopping confetti cancels later bursts; with reduced motion there is no confetti', () => {
  const end = fireConfetti({ variant: 'match' })
  vi.advanceTimersByTime(300)
  end()
  vi.advanceTimersByTime(1000)
  expect(bursts()).toBe(0)

  vi.spyOn(window, 'matchMedia').mockReturnValue({ matches: true } as MediaQueryList)
  fireConfetti()()
  expect(bursts()).toBe(0)
})

test('a trigger fires on each change to a truthy value, but not twice in quick succession', () => {
  const { rerender, unmount } = render(<ConfettiTrigger trigger={1} />)
  expect(bursts()).toBe(1)
  vi.advanceTimersByTime(150)
  rerender(<ConfettiTrigger trigger={2} />)
  expect(bursts()).toBe(0)
  vi.advanceTimersByTime(100)
  rerender(<ConfettiTrigger trigger={3} />)
  expect(bursts()).toBe(1)
  rerender(<ConfettiTrigger trigger={0} />)
  expect(bursts()).toBe(0)
  fireConfetti()
  unmount()
  expect(bursts()).toBe(0)
})

test('a number counts to its new value and is highlighted while counting', () => {
  const { rerender } = render(<AnimatedNumber value={100} testId="coins" />)
  const coinsElement = screen.getByTestId('coins')
  rerender(<AnimatedNumber value={200} testId="coins" />)
  act(() => vi.advanceTimersByTime(176))
  expect(Math.abs(Number(coinsElement.textContent) - 158)).toBeLessThanOrEqual(4)
  expect(coinsElement.className).toBe('t-score-flash')
  act(() => vi.advanceTimersByTime(600))
  expect([coinsElement.textContent, coinsElement.className]).toEqual(['200', ''])
})
