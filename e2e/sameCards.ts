import crypto from 'node:crypto'
import { syncBuiltinESMExports } from 'node:module'
import { seededRandom } from '../src/engine/match/seededRandom'

// Loaded before a server that belongs to a single test. The server then deals the same cards in every run. It has no
// such setting itself, because nobody may know the cards of a real match.
const random = seededRandom(1)
Object.assign(crypto, { randomInt: (max: number) => Math.floor(random() * max) })
syncBuiltinESMExports()
