export type ReplayEntry = {
  id: string
  ownerPlayerId?: string
  matchId: string
  /** Absent if the match was not part of a tournament. */
  tournamentId?: string
  savedAtMs: number
  /** Duration of the match in ISO 8601 format. */
  durationIso: string
  starred: boolean
}

/** The player's saved replays, in the order in which they were saved. */
export type ReplayLibrary = { ownerPlayerId: string; entries: readonly ReplayEntry[] }

export const REPLAYS_PER_PAGE = 3

export const createReplayLibrary = (ownerPlayerId: string): ReplayLibrary => ({ ownerPlayerId, entries: [] })

export const addReplay = (
  library: ReplayLibrary,
  entry: Omit<ReplayEntry, 'starred'> & Partial<Pick<ReplayEntry, 'starred'>>,
): ReplayLibrary => ({ ...library, entries: [...library.entries, { ...entry, starred: entry.starred ?? false }] })

const setReplayStar =
  (starred: boolean) =>
  (library: ReplayLibrary, replayId: string): ReplayLibrary => ({
    ...library,
    entries: library.entries.map((entry) => (entry.id === replayId ? { ...entry, starred } : entry)),
  })
export const starReplay = setReplayStar(true)
export const unstarReplay = setReplayStar(false)

export const replaysNewestFirst = ({ entries }: ReplayLibrary): ReplayEntry[] =>
  [...entries].sort((a, b) => b.savedAtMs - a.savedAtMs)

/** Splits a list into pages. An empty list gives one empty page. */
export const chunkPages = <Item>(items: readonly Item[], pageSize: number): Item[][] =>
  Array.from({ length: Math.max(1, Math.ceil(items.length / pageSize)) }, (_, page) =>
    items.slice(page * pageSize, (page + 1) * pageSize),
  )

/** Converts an id to a readable name: "daily_cup_v1-demo" to "Daily Cup", "match-3" to "Match 3". */
export const readableName = (id: string): string =>
  id
    .replace(/_v\d+.*$/, '')
    .replace(/[_-]+/g, ' ')
    .replace(/\b[a-z]/g, (letter) => letter.toUpperCase())

/** Returns sample replays, half an hour apart. The newest has the current time. */
export function seedDemoReplayLibrary(): ReplayLibrary {
  const now = Date.now()
  const ownerPlayerId = 'self'
  return Array.from({ length: 6 }, (_, n) => n).reduce(
    (library, n) =>
      addReplay(library, {
        id: `replay-${n + 1}`,
        ownerPlayerId,
        matchId: `match-${n + 1}`,
        tournamentId: n % 2 === 0 ? 'daily_cup_v1-demo' : undefined,
        savedAtMs: now - n * 30 * 60_000,
        durationIso: 'PT5M30S',
      }),
    createReplayLibrary(ownerPlayerId),
  )
}
