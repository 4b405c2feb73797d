// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'

// Replaces the deployment's hosts, which are read when the module loads. The modules under test
// are imported afterwards and see this list.
vi.mock('./hosts', () => ({ KESTANI_HOSTS: ['kestani.example'] }))

const { isKestaniContext } = await import('./isKestaniContext')
const { currentProduct } = await import('./product')

// The last two cases separate the two questions: the path decides the product, while the domain
// alone is enough for the 29 context.
test.each([
  ['https://cards.example/lobby', 'velmora304', false],
  ['https://cards.example/kestani29/lobby', 'kestani29', true],
  ['https://Kestani.example/kestani29/store', 'kestani29', true],
  ['https://kestani.example/', 'kestani29', true],
  ['https://kestani.example/private-table?join=ABC123', 'velmora304', true],
  ['https://kestani.example/game?room=ABC123', 'velmora304', true],
])('%s is a page of %s, opened in the 29 app: %s', (url, product, isKestani) => {
  ;(window as unknown as { happyDOM: { setURL(url: string): void } }).happyDOM.setURL(url)
  expect([currentProduct().id, isKestaniContext()]).toEqual([product, isKestani])
})
