/*
 * Checks that each route declared by a product leads to a page.
 */
import { expect, test } from 'vitest'
import { PRODUCTS } from '../shell/product/product'
import { KESTANI_PAGES, MAIN_PAGES } from './pages'

test('every route of a product has its own page', () => {
  const paths = new Set(['/', ...Object.keys(MAIN_PAGES), ...Object.keys(KESTANI_PAGES)])
  // Collects the missing paths instead of counting them, so a failure names them.
  const missingPaths = Object.values(PRODUCTS).flatMap(({ routes }) =>
    Object.values(routes).filter((path) => !paths.has(path)),
  )
  expect(missingPaths).toEqual([])
})
