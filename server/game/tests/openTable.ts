import { SEATS } from '../../../src/engine/rules/seats'
import { createGameServer, type GameServer } from '../gameServer'
import type { GameSettings } from '../settings'
import { ScriptedPlayer } from './scriptedPlayer'

/**
 * The number for the next room code. Each process starts at a different number, because several of them can open rooms
 * on one server.
 */
let nextCodeNumber = (process.pid % 10_000) * 5000

export function freshCode(): string {
  nextCodeNumber += 1
  return `T${nextCodeNumber.toString(36).toUpperCase().padStart(5, '0')}`
}

/** Connects players to the waiting room of a new table. The first one is the host, and all of them are ready. */
export async function openTable(
  port: number,
  count: number,
  tokens: (string | undefined)[] = [],
): Promise<ScriptedPlayer[]> {
  const code = freshCode()
  const humans: ScriptedPlayer[] = []
  for (const seat of SEATS.slice(0, count)) {
    const person = await ScriptedPlayer.connect(port, `Guest ${seat}`)
    if (humans.length === 0) await person.create(code, tokens[0])
    else await person.join(code, tokens[humans.length])
    await person.ask('SET_READY', { ...person.seatFields, ready: true })
    humans.push(person)
  }
  return humans
}

const plenty = { perSecond: 1e6, burst: 1e6 }
/** The rate limits for tests that send more requests than a human could. */
export const NO_LIMITS: GameSettings['rates'] = {
  general: plenty,
  stateReads: plenty,
  voice: plenty,
  entry: plenty,
  talk: plenty,
  voiceBytes: { perSecond: 1e9, burst: 1e9 },
  roomsOpened: plenty,
  failedJoins: plenty,
}

type ServerOptions = Omit<Parameters<typeof createGameServer>[0], 'port'>

export async function withServer(options: ServerOptions, work: (server: GameServer) => Promise<void>): Promise<void> {
  const server = await createGameServer({ port: 0, ...options })
  try {
    await work(server)
  } finally {
    await server.close()
  }
}
