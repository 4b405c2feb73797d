type Meta = Record<string, unknown>
type Entries = Record<string, { metas: Meta[] }>
export type PresenceChange = { joins: Entries; leaves: Entries }

/**
 * Entries per player, one for each open browser tab or device. Each change sends all of them to all members of the
 * channel.
 */
const MAX_ENTRIES = 10

/**
 * Tracks who is online, with one entry per connection, grouped by user id.
 *
 * When an entry is added for a user, the client library loses the references (`phx_ref`) of that user's other entries,
 * and can no longer remove them. Each change therefore removes all former entries of the user, once with and once
 * without their references, and adds all current ones again.
 */
export function createPresence<Member extends object>() {
  const entries = new Map<Member, { key: string; meta: Meta }>()
  let counter = 0

  const metasOf = (key: string) => [...entries.values()].filter((entry) => entry.key === key).map(({ meta }) => meta)

  function change(key: string, apply: () => void): PresenceChange {
    const formerMetas = metasOf(key).flatMap((meta) => [meta, { ...meta, phx_ref: undefined }])
    apply()
    for (const entry of entries.values()) {
      if (entry.key !== key) continue
      counter += 1
      entry.meta = { ...entry.meta, phx_ref: String(counter) }
    }
    const metas = metasOf(key)
    return {
      joins: metas.length > 0 ? { [key]: { metas } } : {},
      leaves: formerMetas.length > 0 ? { [key]: { metas: formerMetas } } : {},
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
    /** Returns `undefined` if the player has too many entries. */
    track(member: Member, key: string, content: Meta): PresenceChange | undefined {
      if (!entries.has(member) && metasOf(key).length >= MAX_ENTRIES) return undefined
      return change(key, () => entries.set(member, { key, meta: content }))
    },
    untrack(member: Member): PresenceChange | undefined {
      const key = entries.get(member)?.key
      return key === undefined ? undefined : change(key, () => entries.delete(member))
    },
  }
}
