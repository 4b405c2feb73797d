// @vitest-environment happy-dom
import { beforeEach, expect, it } from 'vitest'
import { guidedHandProgress } from '../learn/onboarding/guidedHandProgress'
import { markOnboardingGraduate, markOnboardingSkipped } from '../learn/onboarding/onboardingRecord'
import { initialRedirectTarget } from './initialRedirect'
import { initialVisitState, nextVisitState } from './onboardingGate'

beforeEach(() => {
  localStorage.clear()
  guidedHandProgress.clear()
})

const firstAddress = (path: string) => {
  window.history.replaceState(null, '', path)
  return initialRedirectTarget()
}
/** Visits the URLs in order and returns the redirect for the last one. */
const visit = (...paths: string[]) => {
  const [first, ...others] = paths.map((path) => new URL(path, 'http://game'))
  return first && others.reduce(nextVisitState, initialVisitState(first)).redirectPath
}

it('redirects new players to the onboarding, from the first URL and from every page', () => {
  const routes = () => [
    firstAddress('/lobby'),
    firstAddress('/game?tier=casual'),
    visit('/signin', '/lobby'),
    visit('/play', '/game'),
    visit('/rules', '/lobby'),
    visit('/private-table?join=ABC123', '/game?room=ABC123', '/lobby'),
    visit('/game?room=ABC123', '/game'),
    visit('/', '/onboarding', '/settings', '/lobby'),
    visit('/onboarding', '/legal/privacy', '/', '/lobby'),
  ]
  expect(routes()).toEqual(Array(9).fill('/onboarding'))
  markOnboardingSkipped()
  expect(routes()).toEqual(Array(9).fill(null))
})

it('does not redirect from a friend’s table or from other pages', () => {
  expect([
    firstAddress('/game?room=ABC123'),
    firstAddress('/rules'),
    visit('/private-table', '/game?room=ABC123'),
    visit('/', '/rules'),
  ]).toEqual(Array(4).fill(null))
})

it('returns to the guided hand if it was interrupted, and lets players into the lobby who have finished it', () => {
  guidedHandProgress.write(3)
  const routes = () => [firstAddress('/lobby'), visit('/onboarding?step=deal_demo', '/legal/privacy', '/lobby')]
  expect(routes()).toEqual(Array(2).fill('/onboarding?step=deal_demo'))
  markOnboardingGraduate()
  expect(routes()).toEqual([null, null])
})

it('does not redirect again after the onboarding was left early', () => {
  expect([
    visit('/onboarding', '/lobby'),
    visit('/onboarding', '/lobby', '/settings', '/lobby', '/game'),
    visit('/learn-304/tutorial', '/game', '/lobby'),
    visit('/', '/onboarding', '/', '/lobby'),
  ]).toEqual(Array(4).fill(null))
})
