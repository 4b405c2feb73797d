// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { nextPage } from './nextPage'

test.each([
  ['/friends', '/friends'],
  ['/private-table?join=ABC123', '/private-table?join=ABC123'],
  ['http://localhost:3000/clubs', '/clubs'],
  ['/', '/lobby'],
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
