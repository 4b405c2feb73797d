type Meta = Record<string, unknown>
type Entries = Record<string, { metas: Meta[] }>
export type PresenceChange = { joins: Entries; leaves: Entries }

/** Everybody hears of all entries of a player with each change of one. Nobody has so many pages open. */
const MOST_ENTRIES = 10

/**
 * Who is there: one entry for each connection, under its user's id.
 *
 * The client library forgets the reference (`phx_ref`) of every entry that a new one joins, and afterwards cannot
 * remove it. So each change names all entries of its user anew, and takes the former ones back with and without theirs.
 */
export function createPresence<Member extends object>() {
  const entries = new Map<Member, { key: string; meta: Meta }>()
  let counter = 0

  const metasOf = (key: string) => [...entries.values()].filter((entry) => entry.key === key).map(({ meta }) => meta)

  function change(key: string, apply: () => void): PresenceChange {
    const former = metasOf(key).flatMap((meta) => [meta, { ...meta, phx_ref: undefined }])
    apply()
    for (const entry of entries.values()) {
      if (entry.key !== key) continue
      counter += 1
      entry.meta = { ...entry.meta, phx_ref: String(counter) }
    }
    const metas = metasOf(key)
    return {
      joins: metas.length > 0 ? { [key]: { metas } } : {},
      leaves: former.length > 0 ? { [key]: { metas: former } } : {},
    }
  }

  return {
    state(): Entries {
      const everybody: Entries = {}
      for (const { key, meta } of entries.values()) {
        everybody[key] ??= { metas: [] }
        everybody[key].metas.push(meta)
      }
      return everybody
    },
    /** Nothing when the player has too many entries. */
    track(member: Member, key: string, content: Meta): PresenceChange | undefined {
      if (!entries.has(member) && metasOf(key).length >= MOST_ENTRIES) return undefined
      return change(key, () => entries.set(member, { key, meta: content }))
    },
    untrack(member: Member): PresenceChange | undefined {
      const key = entries.get(member)?.key
      return key === undefined ? undefined : change(key, () => entries.delete(member))
    },
  }
}
