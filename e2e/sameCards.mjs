// Loaded before a server that belongs to a single test, so that it deals the same cards in every run. The server has no
// such setting itself, because nobody may know the cards of a real match.
import crypto from 'node:crypto'
import { syncBuiltinESMExports } from 'node:module'
import { isMainThread } from 'node:worker_threads'

// The server's other threads load this file, too, but cannot read TypeScript.
if (isMainThread) {
  const { seededRandom } = await import('../src/engine/match/seededRandom.ts')
  const random = seededRandom(1)
  Object.assign(crypto, { randomInt: (max) => Math.floor(random() * max) })
  syncBuiltinESMExports()
}
