import { expect, test } from 'vitest'
import { PRODUCTS } from '../shell/product/product'
import { KESTANI_PAGES, MAIN_PAGES } from './pages'

test('every route of a product has its own page', () => {
  const paths = new Set(['/', ...MAIN_PAGES.concat(KESTANI_PAGES).map((page) => page.path)])
  const missingPaths = Object.values(PRODUCTS).flatMap(({ routes }) =>
    Object.values(routes).filter((path) => !paths.has(path)),
  )
  expect(missingPaths).toEqual([])
})
