import { expect, it } from 'vitest'
import { createFairQueue } from './fairQueue'

it('runs the tasks of all senders in turn, a few at a time, and rejects a sender with too many tasks', async () => {
  const run = createFairQueue({ concurrency: 2, maxQueued: 50 })
  const done: string[] = []
  let together = 0
  const ask = (sender: string) =>
    run(sender, async () => {
      together += 1
      expect(together).toBeLessThanOrEqual(2)
      await new Promise((resolve) => setImmediate(resolve))
      together -= 1
      done.push(sender)
      if (done.length % 5 === 0) throw new Error('A failed task has to start the next one as well.')
    }).catch((cause: unknown) => String(cause))
  const greedy = Array.from({ length: 60 }, () => ask('greedy'))
  await Promise.all([ask('ann'), ask('ann'), ask('bob')])
  expect(done.length).toBeLessThanOrEqual(9)
  const returns = await Promise.all(greedy)
  expect(returns.filter((response) => response?.includes('rate limit'))).toHaveLength(8)
  expect(done).toHaveLength(55)
})

it('yields to the event loop between tasks, however short they are', async () => {
  const run = createFairQueue({ concurrency: 2, maxQueued: 50 })
  let done = 0
  const all = Promise.all(Array.from({ length: 20 }, () => run('ann', async () => (done += 1))))
  await new Promise((resolve) => setImmediate(resolve))
  expect(done).toBeLessThanOrEqual(4)
  await all
  expect(done).toBe(20)
})
