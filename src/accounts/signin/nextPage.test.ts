// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { nextPage } from './nextPage'

// The rows that expect the lobby name either a page that is skipped after signing in or a URL
// outside this origin. In "/.//elsewhere.example/friends", the URL parser removes the dot, which
// leaves a path with two slashes on the own origin.
test.each([
  ['/friends', '/friends'],
  ['/private-table?join=ABC123', '/private-table?join=ABC123'],
  ['http://localhost:3000/clubs', '/clubs'],
  ['/', '/lobby'],
  ['/match-summary', '/lobby'],
  ['/signin?next=/friends', '/lobby'],
  ['//elsewhere.example/friends', '/lobby'],
  ['/\\elsewhere.example/friends', '/lobby'],
  ['/.//elsewhere.example/friends', '/lobby'],
  ['https://elsewhere.example/friends', '/lobby'],
  ['javascript:alert(1)', '/lobby'],
  ['', '/lobby'],
])('after signing in at a URL that names "%s", %s opens', (requestedPage, page) => {
  window.history.replaceState(null, '', `/signin?next=${encodeURIComponent(requestedPage)}`)
  expect(nextPage()).toBe(page)
})

// Without `next`, the page below in the history decides. In the second row, `next` takes
// precedence over it.
test.each([
  ['/signin', '/match-summary', '/match-summary'],
  ['/signin/phone?next=%2Fmatch-summary', '/signin', '/match-summary'],
  ['/kestani29/signin', '/kestani29/match-summary', '/kestani29/lobby'],
  ['/kestani29/signin', '/kestani29/friends', '/kestani29/friends'],
])('after signing in at %s, to which %s has led, %s opens', (signInPage, below, page) => {
  window.history.replaceState({ below: window.location.origin + below }, '', signInPage)
  expect(nextPage()).toBe(page)
})
