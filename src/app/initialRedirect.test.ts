// @vitest-environment happy-dom
import { beforeEach, expect, it } from 'vitest'
import { markOnboardingSkipped } from '../learn/onboarding/onboardingRecord'
import { initialRedirectTarget, redirectAtDoor } from './initialRedirect'

beforeEach(() => localStorage.clear())

const firstAddress = (path: string) => {
  window.history.replaceState(null, '', path)
  return initialRedirectTarget()
}
const through = (door: string | null, path: string) => {
  const { pathname, search } = new URL(path, 'http://game')
  return redirectAtDoor(door, { pathname, search })
}

it('leads somebody new through the first steps, by the first address and by each door', () => {
  const ways = () => [
    firstAddress('/lobby'),
    firstAddress('/game?tier=casual'),
    through('/signin', '/lobby'),
    through('/play', '/game'),
  ]
  expect(ways()).toEqual(Array(4).fill('/onboarding'))
  markOnboardingSkipped()
  expect(ways()).toEqual(Array(4).fill(null))
})

it.each([
  ['a friend’s table', firstAddress, '/game?room=ABC123'],
  ['other pages', firstAddress, '/rules'],
])('does not hold up %s', (_, ask, path) => expect(ask(path)).toBeNull())

it('lets go on who comes from inside', () => {
  expect([through('/onboarding', '/lobby'), through('/learn-304/tutorial', '/game'), through(null, '/lobby')]).toEqual([
    null,
    null,
    null,
  ])
})
