// @vitest-environment happy-dom
import { cleanup, render } from '@testing-library/react'
import { afterEach, expect, test } from 'vitest'
import { AvatarFrame, type AvatarFrameProps } from './AvatarFrame'
import { AvatarIdenticon } from './AvatarIdenticon'
import { profileAvatarStore } from './profileAvatarStore'

afterEach(cleanup)

/**
 * The default `avatarUrl` is null rather than undefined, so the frame is drawn without
 * `OwnAvatarFrame` and its hook, which would load the shared photo.
 */
function draw(props: Partial<AvatarFrameProps>) {
  const frame = { userId: 'u1', displayName: 'Ravi', avatarUrl: null, level: 1, xpProgress: 0.5, ...props }
  const { container } = render(<AvatarFrame {...frame} />)
  const layer = (name: string) => container.querySelector(`[data-avf-layer="${name}"]`)
  return { tier: container.firstElementChild?.getAttribute('data-avf-tier'), layer }
}

// The levels lie at the edges of the ranges: 4 is the last level without a frame, and 19 is still
// silver because gold needs 20. An unknown `frameTier` gives `none` even at level 50, because the
// level is not looked at once an id is given.
test.each([
  [{ level: 4 }, 'none'],
  [{ level: 5 }, 'bronze'],
  [{ level: 19 }, 'silver'],
  [{ level: 49 }, 'platinum'],
  [{ level: 50 }, 'royal'],
  [{ level: -3 }, 'none'],
  [{ level: Number.NaN }, 'none'],
  [{ level: 1, frameTier: 'gold' }, 'gold'],
  [{ level: 50, frameTier: 'diamond' }, 'none'],
])('%o has the frame %s', (props, tier) => {
  expect(draw(props).tier).toBe(tier)
})

test.each([
  [{ xpProgress: 1.7 }, '100'],
  [{ xpProgress: 0.25 }, '25'],
  [{ xpProgress: 0 }, undefined],
  [{ xpProgress: Number.NaN }, undefined],
  [{ level: null }, undefined],
  [{ level: null, showRing: true }, '50'],
  [{ showRing: false }, undefined],
])('%o draws an arc of %s percent', (props, percent) => {
  expect(draw(props).layer('arc')?.getAttribute('data-avf-arc-pct')).toBe(percent)
})

test('the progress arc starts at the top, runs clockwise and is never a full circle', () => {
  const arcPath = draw({ size: 96, frameTier: 'gold', xpProgress: 1 }).layer('arc')?.getAttribute('d') ?? ''
  // The skipped numbers are the two radii and the rotation of the arc command.
  const [x = 0, y = 0, , , , large, sweep, endX, endY] = arcPath.match(/-?[\d.]+/g)?.map(Number) ?? []
  // At size 96, the gold border is 6.528 wide and the gap 1.152, so the photo's radius is 40.32
  // and the arc's is 42.432. The top of the arc is therefore at 48 - 42.432 = 5.568. The sweep
  // flag is 0 because the path is drawn backwards, from the end of the progress to the top.
  expect([large, sweep, endX, endY]).toEqual([1, 0, 48, 5.568])
  expect(x).toBeLessThan(48)
  expect(y).toBeCloseTo(5.568, 1)
})

test('without a photo the initials are shown, and the shared photo is not loaded', () => {
  const before = profileAvatarStore.read()
  expect(draw({ displayName: '  ' }).layer('identicon')?.textContent).toBe('?')
  expect(draw({ avatarUrl: 'https://x.test/a.jpg' }).layer('photo')?.getAttribute('href')).toBe('https://x.test/a.jpg')
  expect(profileAvatarStore.read()).toBe(before)
})

// Two letters are taken only if both are from A to Z, so "a1" and " élan" keep one character. The
// emoji stays whole because the text is split by code points.
test.each([
  ['ab', 'AB'],
  ['a1', 'A'],
  [' élan', 'É'],
  ['😀x', '😀'],
  ['', ''],
])('the initials of "%s" are "%s"', (initial, letters) => {
  const { container } = render(<AvatarIdenticon seed="" initial={initial} />)
  expect(container.textContent).toBe(letters)
  // The first `stop` is the disc's inner colour. An empty seed is hashed as 'anon', so it has a
  // fixed colour too.
  expect(container.querySelector('stop')?.getAttribute('stop-color')).toBe('#a85820')
})
