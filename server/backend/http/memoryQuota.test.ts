/*
 * Checks which sockets a quota closes; the steps share one quota, so each builds on the byte
 * counts before it.
 */
import { Socket } from 'node:net'
import { expect, it } from 'vitest'
import { createMemoryQuota } from './memoryQuota'

it('closes the connection that uses the most memory, above the limit per IP address or the total limit', async () => {
  const keep = createMemoryQuota({ perIp: 100, total: 150 })
  const [slow, other, neighbour, patient, late] = Array.from({ length: 5 }, () => new Socket())
  const open = () => [slow, other, neighbour, patient, late].map((socket) => !socket.destroyed)
  keep(slow, 'a', 60)
  keep(other, 'a', 40)
  keep(neighbour, 'b', 45)
  expect(open()).toEqual([true, true, true, true, true])
  // Address a reaches 110, so its largest connection, slow with 60, is closed instead of the one
  // that grew.
  keep(other, 'a', 10)
  expect(open()).toEqual([false, true, true, true, true])
  keep(slow, 'a', -60)
  keep(patient, 'c', 50)
  // The total becomes 155. Senders a and c tie at 50, and the earlier one, a, loses its
  // connection.
  keep(late, 'd', 10)
  expect(open()).toEqual([false, false, true, true, true])
  await new Promise((resolve) => setImmediate(resolve))
  keep(neighbour, 'b', -45)
  keep(patient, 'c', 45)
  keep(late, 'd', 45)
  expect(open()).toEqual([false, false, true, true, true])
})
