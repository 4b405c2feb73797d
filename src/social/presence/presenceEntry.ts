import * as v from 'valibot'

const PRESENCE_STATUS = ['online', 'in_game', 'away'] as const
const PRESENCE_ROUTE = ['lobby', 'game', 'private-room', 'friends', 'other'] as const
export type PresenceStatus = (typeof PRESENCE_STATUS)[number]
export type PresenceRoute = (typeof PRESENCE_ROUTE)[number]

/** The public status of an online player. Offline players have no entry. */
export type PresenceEntry = { userId: string; status: PresenceStatus; routeLabel: PresenceRoute; since: number }

/** The online players, by user id. */
export type PresenceSnapshot = ReadonlyMap<string, PresenceEntry>

const PAGE_PATTERNS: readonly (readonly [RegExp, PresenceRoute])[] = [
  [/^\/lobby(\/|$)/, 'lobby'],
  [/^\/game(\/|$)/, 'game'],
  [/^\/private-(room|table$)/, 'private-room'],
  [/^\/friends(\/|$)/, 'friends'],
]

export const presenceRouteLabel = (path: string): PresenceRoute =>
  PAGE_PATTERNS.find(([place]) => place.test(path))?.[1] ?? 'other'

export const statusForRoute = (routeLabel: PresenceRoute): PresenceStatus =>
  routeLabel === 'game' || routeLabel === 'private-room' ? 'in_game' : 'online'

/**
 * Whether the player is creating a private table or waiting at one. The status `in_game` also includes these players.
 */
export const isGettingReady = ({ status, routeLabel }: PresenceEntry): boolean =>
  status === 'in_game' && routeLabel === 'private-room'

/** Whether friends see the same status for both entries. */
export const looksAlike = (one: PresenceEntry, other: PresenceEntry): boolean =>
  one.status === other.status && isGettingReady(one) === isGettingReady(other)

/** What a page publishes. `page` identifies it over several connections. */
export type PublishedEntry = PresenceEntry & { page: string }

const entrySchema = v.object({
  page: v.fallback(v.nullable(v.string()), null),
  status: v.fallback(v.picklist(PRESENCE_STATUS), 'online'),
  routeLabel: v.fallback(v.picklist(PRESENCE_ROUTE), 'other'),
  since: v.fallback(v.number(), 0),
})

/** If a player has the game open several times, friends see the status that comes last in this list. */
const STATUS_ORDER: readonly PresenceStatus[] = ['away', 'online', 'in_game']

function outranks(entry: ReceivedEntry, other: PresenceEntry | undefined): boolean {
  if (!other) return true
  const difference = STATUS_ORDER.indexOf(entry.status) - STATUS_ORDER.indexOf(other.status)
  return difference === 0 ? entry.since > other.since : difference > 0
}

type ReceivedEntry = v.InferOutput<typeof entrySchema>

/**
 * True if the same page has a newer connection. After a change of network, the backend needs up to a minute to notice
 * that the former connection is lost.
 */
const isOutdated = ({ page, since }: ReceivedEntry, entries: readonly ReceivedEntry[]) =>
  page !== null && entries.some((entry) => entry.page === page && entry.since > since)

/**
 * Returns one entry per player. The user id is the key in `state`. Hosted backends accept any key, so a forged entry can
 * show somebody as online, but it gives access to nothing.
 */
export function toPresenceSnapshot(state: Readonly<Record<string, readonly unknown[]>>): PresenceSnapshot {
  const snapshot = new Map<string, PresenceEntry>()
  for (const [userId, tracked] of Object.entries(state)) {
    const entries = tracked
      .map((content) => v.safeParse(entrySchema, content))
      .flatMap((entry) => (entry.success ? entry.output : []))
    for (const entry of entries) {
      const { status, routeLabel, since } = entry
      if (!isOutdated(entry, entries) && outranks(entry, snapshot.get(userId)))
        snapshot.set(userId, { userId, status, routeLabel, since })
    }
  }
  return snapshot
}
