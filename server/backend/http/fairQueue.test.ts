/*
 * Checks the fair queue from outside: turns between senders, the concurrency limit, the cap on
 * waiting tasks and the pause between tasks.
 */
import { expect, it } from 'vitest'
import { createFairQueue } from './fairQueue'

it('runs the tasks of all senders in turn, a few at a time, and rejects a sender with too many tasks', async () => {
  const run = createFairQueue({ concurrency: 2, maxQueued: 50 })
  const finishedSenders: string[] = []
  let together = 0
  const runTask = (sender: string) =>
    run(sender, async () => {
      together += 1
      expect(together).toBeLessThanOrEqual(2)
      await new Promise((resolve) => setImmediate(resolve))
      together -= 1
      finishedSenders.push(sender)
      if (finishedSenders.length % 5 === 0) throw new Error('A failed task has to start the next one as well.')
    }).catch((cause: unknown) => String(cause))
  // Two tasks start at once, 50 wait and the last 8 are rejected, so 52 of these and the 3 below
  // finish, 55 in total.
  const greedy = Array.from({ length: 60 }, () => runTask('greedy'))
  await Promise.all([runTask('ann'), runTask('ann'), runTask('bob')])
  // The second task of ann is the seventh to start: two greedy ones, then greedy, ann, bob,
  // greedy, ann.
  expect(finishedSenders.length).toBeLessThanOrEqual(9)
  const results = await Promise.all(greedy)
  expect(results.filter((response) => response?.includes('rate limit'))).toHaveLength(8)
  expect(finishedSenders).toHaveLength(55)
})

it('yields to the event loop between tasks, however short they are', async () => {
  const run = createFairQueue({ concurrency: 2, maxQueued: 50 })
  let finishedCount = 0
  const allTasks = Promise.all(Array.from({ length: 20 }, () => run('ann', async () => (finishedCount += 1))))
  await new Promise((resolve) => setImmediate(resolve))
  // A slot is freed only in a `setImmediate` callback. Without that pause, all 20 tasks would have
  // finished by now.
  expect(finishedCount).toBeLessThanOrEqual(4)
  await allTasks
  expect(finishedCount).toBe(20)
})
