// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { KESTANI_PAGES, MAIN_PAGES } from './pages'
import { pageTitleAt } from './pageTitles'

/**
 * Puts the path in the address bar first, because the product and game name come from functions
 * that take no path.
 */
const titleOf = (path: string) => {
  window.history.replaceState(null, '', path)
  return pageTitleAt(path)
}

test('each page of 304 and Zoze has its own title; the pages of Kestani 29 begin with that of the product', () => {
  const titles = ['/', ...Object.keys(MAIN_PAGES)].map((path) => titleOf(path.replace(/:\w+/, 'x')))
  // Keeps only repeats, so a failure lists the titles that clash.
  expect(titles.filter((title, index) => titles.indexOf(title) !== index)).toEqual([])
  expect(new Set(Object.keys(KESTANI_PAGES).map(titleOf)).size).toBe(1)
})
