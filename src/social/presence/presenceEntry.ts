import * as v from 'valibot'

const PRESENCE_STATUS = ['online', 'in_game', 'away'] as const
const PRESENCE_ROUTE = ['lobby', 'game', 'private-room', 'friends', 'other'] as const
export type PresenceStatus = (typeof PRESENCE_STATUS)[number]
export type PresenceRoute = (typeof PRESENCE_ROUTE)[number]

/** What everybody may know of a player who is there. Whoever has no entry is offline. */
export type PresenceEntry = { userId: string; status: PresenceStatus; routeLabel: PresenceRoute; since: number }

/** Who is there, by user id. */
export type PresenceSnapshot = ReadonlyMap<string, PresenceEntry>

const PLACES: readonly (readonly [RegExp, PresenceRoute])[] = [
  [/^\/lobby(\/|$)/, 'lobby'],
  [/^\/game(\/|$)/, 'game'],
  [/^\/private-(room|table$)/, 'private-room'],
  [/^\/friends(\/|$)/, 'friends'],
]

export const presenceRouteLabel = (path: string): PresenceRoute =>
  PLACES.find(([place]) => place.test(path))?.[1] ?? 'other'

export const statusForRoute = (routeLabel: PresenceRoute): PresenceStatus =>
  routeLabel === 'game' || routeLabel === 'private-room' ? 'in_game' : 'online'

/** `in_game` also says who opens a private table or waits at one: cards are played only at the game itself. */
export const isGettingReady = ({ status, routeLabel }: PresenceEntry): boolean =>
  status === 'in_game' && routeLabel === 'private-room'

/** Whether friends see the same of both. */
export const looksAlike = (one: PresenceEntry, other: PresenceEntry): boolean =>
  one.status === other.status && isGettingReady(one) === isGettingReady(other)

const entrySchema = v.object({
  status: v.fallback(v.picklist(PRESENCE_STATUS), 'online'),
  routeLabel: v.fallback(v.picklist(PRESENCE_ROUTE), 'other'),
  since: v.fallback(v.number(), 0),
})

/**
 * One entry a player: that of the page which came last. The backend vouches for the key alone; what an entry says of
 * its user proves nothing.
 */
export function toPresenceSnapshot(state: Readonly<Record<string, readonly unknown[]>>): PresenceSnapshot {
  const snapshot = new Map<string, PresenceEntry>()
  for (const [userId, tracked] of Object.entries(state)) {
    for (const content of tracked) {
      const entry = v.safeParse(entrySchema, content)
      if (entry.success && entry.output.since > (snapshot.get(userId)?.since ?? -1))
        snapshot.set(userId, { userId, ...entry.output })
    }
  }
  return snapshot
}
