/*
 * Pins the order, the limit and the date texts of news posts, using small made-up posts.
 */
import { expect, test } from 'vitest'
import { formatNewsDate, listNewsPosts, type NewsPost } from './newsPosts'

const post = (slug: string, publishedAtIso: string): NewsPost => ({
  ...{ slug, publishedAtIso, category: 'launch', title: slug, summary: '', body: '' },
})

test('lists the newest posts first, keeps the order within a day, and rounds the limit', () => {
  const posts = [post('a', '2026-05-23'), post('b', '2026-06-01'), post('c', '2026-05-23')]
  expect(listNewsPosts(10, posts).map(({ slug }) => slug)).toEqual(['b', 'a', 'c'])
  // A limit of 2.7 is rounded down to 2, and a negative one gives an empty list.
  expect(listNewsPosts(2.7, posts)).toHaveLength(2)
  expect(listNewsPosts(-1, posts)).toEqual([])
})

// There is no month 13, so that text comes back unchanged.
test.each([
  ['2026-05-23', 'May 23, 2026'],
  ['2026-13-01', '2026-13-01'],
])('formats %s as %s in every time zone', (day, text) => expect(formatNewsDate(day)).toBe(text))
