// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { layOutByPieces } from './layOutByPieces'

const clock = vi.hoisted(() => ({ now: 0, turnMs: 0 }))
vi.mock(import('../../shell/hooks/moments'), async (load) => ({
  ...(await load()),
  nextTask: async () => {
    clock.now += clock.turnMs
  },
}))

test('however busy the device, a page that has come is not kept covered', async () => {
  vi.spyOn(performance, 'now').mockImplementation(() => clock.now)
  document.body.innerHTML = `<main>${'<section><p></p><p></p></section>'.repeat(600)}</main>`
  // Each piece takes its turn, and the next turn is long in coming.
  Object.defineProperty(document.body, 'offsetHeight', { get: () => (clock.now += 9) })
  const root = document.querySelector('main') as HTMLElement
  clock.turnMs = 100
  await layOutByPieces(root)
  expect(clock.now).toBeLessThan(3500)
  expect(document.querySelector('.page-cover, [data-later]')).toBeNull()
})
