/*
 * Tests the queue with real setImmediate turns: the limit on parallel work, the rotation between
 * senders, the refusal of excess work and the pauses between pieces.
 */
import { expect, it } from 'vitest'
import { createFairLine } from './fairLine'

it('lets everybody take turns, a few at once, and refuses a sender who asks for far too much', async () => {
  const run = createFairLine({ atOnce: 2, mostWaiting: 50 })
  const done: string[] = []
  let together = 0
  const ask = (sender: string) =>
    run(sender, async () => {
      together += 1
      expect(together).toBeLessThanOrEqual(2)
      await new Promise((resolve) => setImmediate(resolve))
      together -= 1
      done.push(sender)
      if (done.length % 5 === 0) throw new Error('Whose work fails makes room as well.')
    }).catch((cause: unknown) => String(cause))
  const greedy = Array.from({ length: 60 }, () => ask('greedy'))
  await Promise.all([ask('ann'), ask('ann'), ask('bob')])
  // Two greedy pieces start at once, then the turns go greedy, ann, bob, greedy, ann, so the last
  // of these three starts seventh.
  expect(done.length).toBeLessThanOrEqual(9)
  const answers = await Promise.all(greedy)
  // Of 60 pieces, 2 run and 50 wait, which leaves 8 refused. The other 52 and the three from ann
  // and bob make 55.
  expect(answers.filter((answer) => answer?.includes('rate limit'))).toHaveLength(8)
  expect(done).toHaveLength(55)
})

it('leaves room for everything else between the pieces, however quick they are', async () => {
  const run = createFairLine({ atOnce: 2, mostWaiting: 50 })
  let done = 0
  const all = Promise.all(Array.from({ length: 20 }, () => run('ann', async () => (done += 1))))
  await new Promise((resolve) => setImmediate(resolve))
  // A finished piece frees its place only in a later setImmediate, so 20 instant pieces cannot all
  // finish in one pass.
  expect(done).toBeLessThanOrEqual(4)
  await all
  expect(done).toBe(20)
})
