import { type MatchSettings, ONLINE_MATCH_SETTINGS } from '../../src/engine/match/matchSettings'
import type { Rate } from '../rateLimits'
import { StartupError } from '../startupError'

export type GameSettings = {
  /** Multiplies all times and rate limits of the rooms. 1 in production; tests use smaller values. */
  clockScale: number
  /**
   * An additional factor for the time limits during a match. With a small value, a match takes seconds while other
   * deadlines stay longer.
   */
  matchScale: number
  /**
   * The hand number and the lifelines at the start of every match. With one lifeline left, the first hand decides the
   * match.
   */
  begin: MatchSettings['begin']
  /** The difference between the server's clock and that of the machine. The backend has the same setting. */
  clockOffsetMs: number
  /** Web sites whose pages may connect. Pages on `localhost` and on the server's own domain may always connect. */
  origins: string[]
  /** True behind a proxy. The IP address of a player is then the last one in the proxy's header. */
  isBehindProxy: boolean
  /** The ICE servers for voice chat, without passwords. */
  iceServers: RTCIceServer[]
  /** The secret from which the passwords for the TURN servers are derived. Without it, TURN servers are not used. */
  turnSecret: string
  /**
   * The maximum number of open rooms. The server uses a single CPU core, which is fully used by 2,000 tables with four
   * humans each.
   */
  maxRooms: number
  /** The maximum number of open rooms per IP address. */
  maxRoomsPerIp: number
  maxConnections: number
  maxConnectionsPerIp: number
  rates: {
    general: Rate
    stateReads: Rate
    voice: Rate
    /** Limit for creating and joining rooms. */
    entry: Rate
    /** Limit for chat messages and reactions, per seat. */
    talk: Rate
    /** Limit for the data with which players connect their voice chat (WebRTC signalling), in bytes, per seat. */
    voiceBytes: Rate
    /** Limit for new rooms, per IP address. */
    roomsOpened: Rate
    failedJoins: Rate
  }
}

const DEFAULT_SETTINGS: GameSettings = {
  clockScale: ONLINE_MATCH_SETTINGS.clockScale,
  matchScale: 1,
  begin: ONLINE_MATCH_SETTINGS.begin,
  clockOffsetMs: 0,
  origins: [],
  isBehindProxy: false,
  iceServers: [],
  turnSecret: '',
  maxRooms: 1000,
  maxRoomsPerIp: 40,
  maxConnections: 5000,
  maxConnectionsPerIp: 40,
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

/** Reads a limit from an environment variable. An empty value counts as not set. */
function readLimit(environment: Environment, name: string, defaultValue: number): number {
  const text = environment[name]?.trim()
  if (!text) return defaultValue
  if (!/^[1-9]\d*$/.test(text)) throw new StartupError(`${name} is "${text}". It has to be a whole number from 1.`)
  return Number(text)
}

function readIceServers(text = ''): RTCIceServer[] {
  try {
    // Removes the quotes around the value. They are needed in `.env.local`, but Docker and systemd pass them on as a
    // part of the value.
    const servers: unknown = JSON.parse(text.trim().replace(/^'(.*)'$/, '$1') || '[]')
    if (Array.isArray(servers)) return servers
  } catch {
    // The error below is thrown instead, because the parser's own message does not name the setting.
  }
  throw new StartupError('GAME_ICE_SERVERS has to be a list in JSON, in quotes: \'[{"urls":"turn:…"}]\'')
}

/** Returns the default settings. Environment variables replace them, and `overrides` replaces both. */
export function gameSettings(
  overrides: Partial<GameSettings> = {},
  environment: Environment = process.env,
): GameSettings {
  const { GAME_CLOCK_SCALE, GAME_MATCH_SCALE, GAME_MATCH_BEGIN, GAME_ORIGINS, GAME_BEHIND_PROXY } = environment
  const maxPerIp = readLimit(environment, 'GAME_PLAYERS_PER_ADDRESS', DEFAULT_SETTINGS.maxConnectionsPerIp)
  return {
    ...DEFAULT_SETTINGS,
    clockScale: Number(GAME_CLOCK_SCALE ?? DEFAULT_SETTINGS.clockScale),
    matchScale: Number(GAME_MATCH_SCALE ?? DEFAULT_SETTINGS.matchScale),
    begin: GAME_MATCH_BEGIN ? JSON.parse(GAME_MATCH_BEGIN) : DEFAULT_SETTINGS.begin,
    origins: GAME_ORIGINS?.split(',').map((origin) => origin.trim().replace(/\/$/, '')) ?? [],
    isBehindProxy: GAME_BEHIND_PROXY === '1',
    iceServers: readIceServers(environment.GAME_ICE_SERVERS),
    turnSecret: environment.GAME_TURN_SECRET?.trim() ?? DEFAULT_SETTINGS.turnSecret,
    maxRooms: readLimit(environment, 'GAME_TABLES', DEFAULT_SETTINGS.maxRooms),
    maxConnections: readLimit(environment, 'GAME_CONNECTIONS', DEFAULT_SETTINGS.maxConnections),
    maxConnectionsPerIp: maxPerIp,
    maxRoomsPerIp: maxPerIp,
    ...overrides,
  }
}
