/*
 * Keeps a short log of sign-in steps on the device, so that a sign-in that leaves the app and
 * comes back can be followed afterwards. A new step has its details redacted first and is then
 * appended to a stored record, which readers get through the read and subscribe functions. Entries
 * from storage pass a schema that drops malformed and outdated ones. Console output is a separate
 * path, which callers switch on themselves.
 */
import * as v from 'valibot'
import { createLocalRecord } from '../../shell/storage/localRecord'
import { readText } from '../../shell/storage/storage'

export type OAuthDiagInfo = Record<string, unknown>
export type OAuthDiagEvent = { name: string; t: number; info?: OAuthDiagInfo }

export const OAUTH_DIAG_MAX_EVENTS = 30
const OAUTH_DIAG_MAX_AGE_MS = 30 * 60_000
const DIAG_ENABLED_KEY = 'velmora304:oauth-diag'

const storedEvent = v.object({
  name: v.string(),
  t: v.number(),
  info: v.fallback(v.optional(v.record(v.string(), v.unknown())), undefined),
})

/**
 * Entries are checked one at a time, so a malformed one is dropped without losing the rest. An
 * entry of exactly 30 minutes is already too old. The newest entries are at the end, hence the
 * negative slice.
 */
const log = createLocalRecord<readonly OAuthDiagEvent[]>({
  key: 'velmora304:oauth-diag-events',
  owner: 'device',
  schema: v.pipe(
    v.array(v.unknown()),
    v.transform((entries) =>
      entries
        .filter((entry) => v.is(storedEvent, entry))
        .filter(({ t }) => Date.now() - t < OAUTH_DIAG_MAX_AGE_MS)
        .slice(-OAUTH_DIAG_MAX_EVENTS),
    ),
  ),
  initial: () => [],
})

/** Returns the same array until the log changes. */
export const getOAuthDiagEvents = log.read
export const subscribeOAuthDiag = log.subscribe
export const clearOAuthDiag = () => void log.clear()

/**
 * Matches anywhere in a key and in either case, so "error_code" is hidden as well as "code".
 */
const SECRET_KEY = /code|token|secret|verifier|password/i

/**
 * A string of 256 characters is kept and one of 257 is replaced. Objects, arrays and undefined
 * become a placeholder, so nothing nested is stored.
 */
function redactValue(value: unknown) {
  if (typeof value === 'string') return value.length > 256 ? '<redacted-long-string>' : value
  return value === null || typeof value === 'number' || typeof value === 'boolean' ? value : '[object]'
}

const mapValues = (info: OAuthDiagInfo, transform: (key: string, value: unknown) => unknown): OAuthDiagInfo =>
  Object.fromEntries(Object.entries(info).map(([key, value]) => [key, transform(key, value)]))

const redactDiagInfo = (info: OAuthDiagInfo): OAuthDiagInfo =>
  mapValues(info, (key, value) =>
    SECRET_KEY.test(key) || /authorization/i.test(key) ? '<redacted>' : redactValue(value),
  )

/** Logs one step of a provider sign-in. Codes, tokens and passwords are removed. */
export function logOAuthDiag(name: string, info?: OAuthDiagInfo) {
  if (!name) return
  const event = { name, t: Date.now(), ...(info && { info: redactDiagInfo(info) }) }
  // Builds a new array instead of changing the old one, and a 31st entry pushes out the oldest.
  log.update((events) => [...events, event].slice(-OAUTH_DIAG_MAX_EVENTS))
}

export function isOAuthDiagPanelEnabled(): boolean {
  // Must come first, because the checks below read the window's address.
  if (typeof window === 'undefined') return false
  return (
    import.meta.env.DEV ||
    new URLSearchParams(window.location.search).get('diag') === '1' ||
    readText(DIAG_ENABLED_KEY) === '1'
  )
}

export const isOAuthConsoleDiagEnabled = isOAuthDiagPanelEnabled

/** Writes one step of a provider sign-in to the browser's console. Codes, tokens and passwords are removed. */
export function writeOAuthConsoleLine(name: string, info?: OAuthDiagInfo) {
  const details =
    info &&
    mapValues(info, (key, value) => {
      if (SECRET_KEY.test(key)) return '<redacted>'
      return typeof value === 'string' ? redactValue(value) : value
    })
  globalThis.console?.info(`VELMORA304_OAUTH ${name}`, details ?? '')
}

/** Returns only protocol, host and path of a URL, because the rest may contain secrets. */
export function urlShape(url: unknown): string {
  if (typeof url !== 'string' || url === '') return '<empty>'
  try {
    const { protocol, hostname, pathname } = new URL(url)
    return `${protocol}//${hostname}${pathname}`
  } catch {
    return '<unparseable>'
  }
}
