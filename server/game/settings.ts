import { type MatchSettings, ROOM_MATCH } from '../../src/engine/match/matchSettings'
import { CannotStart } from '../cannotStart'
import type { Rate } from '../rateLimits'

export type GameSettings = {
  /** Stretches or shortens every wait at the tables, and with them how often somebody may ask; 1 is the real thing. */
  clockScale: number
  /** The cards alone go faster by this, on top of it: a whole match in seconds, while people keep their time. */
  matchScale: number
  /** Where a match starts. With one lifeline left its first hand decides. */
  begin: MatchSettings['begin']
  /** The clock runs so far ahead of the machine's, like the backend's. */
  clockOffsetMs: number
  /** Web sites whose pages may connect, besides this machine's own and those on the server's own host. */
  origins: string[]
  /** Behind a proxy the network address of a player is the last one that the proxy names. */
  isBehindProxy: boolean
  iceServers: RTCIceServer[]
  /** At the pace of people 2,000 full tables take one core, and the server has no other. */
  maxRooms: number
  /** Open at the same time from one network address. */
  maxRoomsPerAddress: number
  maxConnections: number
  maxConnectionsPerAddress: number
  rates: {
    general: Rate
    stateReads: Rate
    voice: Rate
    /** Creating and joining. */
    entry: Rate
    /** Chat and reactions of one seat. */
    talk: Rate
    /** What one seat has passed on to the others for its voice. */
    voiceBytes: Rate
    /** Each network address may open so many. */
    roomsOpened: Rate
    failedJoins: Rate
  }
}

const STANDARD: GameSettings = {
  clockScale: ROOM_MATCH.clockScale,
  matchScale: 1,
  begin: ROOM_MATCH.begin,
  clockOffsetMs: 0,
  origins: [],
  isBehindProxy: false,
  iceServers: [],
  maxRooms: 1000,
  maxRoomsPerAddress: 40,
  maxConnections: 5000,
  maxConnectionsPerAddress: 40,
  rates: {
    general: { perSecond: 10, burst: 30 },
    stateReads: { perSecond: 5, burst: 20 },
    voice: { perSecond: 40, burst: 200 },
    entry: { perSecond: 0.5, burst: 10 },
    talk: { perSecond: 1, burst: 10 },
    voiceBytes: { perSecond: 16 * 1024, burst: 256 * 1024 },
    roomsOpened: { perSecond: 300 / 3600, burst: 300 },
    failedJoins: { perSecond: 30 / 600, burst: 30 },
  },
}

type Environment = Record<string, string | undefined>

/** A line of `.env.local` that names a setting and nothing else leaves it as it is. */
function limitIn(environment: Environment, name: string, standard: number): number {
  const text = environment[name]?.trim()
  if (!text) return standard
  if (!/^[1-9]\d*$/.test(text)) throw new CannotStart(`${name} is "${text}". It has to be a whole number from 1.`)
  return Number(text)
}

/** The standard settings with what the operator, or a test, wants otherwise. */
export function gameSettings(wishes: Partial<GameSettings> = {}, environment: Environment = process.env): GameSettings {
  const { GAME_CLOCK_SCALE, GAME_MATCH_SCALE, GAME_MATCH_BEGIN, GAME_ORIGINS, GAME_BEHIND_PROXY, GAME_ICE_SERVERS } =
    environment
  const playersPerAddress = limitIn(environment, 'GAME_PLAYERS_PER_ADDRESS', STANDARD.maxConnectionsPerAddress)
  return {
    ...STANDARD,
    clockScale: Number(GAME_CLOCK_SCALE ?? STANDARD.clockScale),
    matchScale: Number(GAME_MATCH_SCALE ?? STANDARD.matchScale),
    begin: GAME_MATCH_BEGIN ? JSON.parse(GAME_MATCH_BEGIN) : STANDARD.begin,
    origins: GAME_ORIGINS?.split(',').map((origin) => origin.trim()) ?? [],
    isBehindProxy: GAME_BEHIND_PROXY === '1',
    iceServers: JSON.parse(GAME_ICE_SERVERS || '[]'),
    maxRooms: limitIn(environment, 'GAME_TABLES', STANDARD.maxRooms),
    maxConnections: limitIn(environment, 'GAME_CONNECTIONS', STANDARD.maxConnections),
    maxConnectionsPerAddress: playersPerAddress,
    maxRoomsPerAddress: playersPerAddress,
    ...wishes,
  }
}
