import { randomUUID } from 'node:crypto'

type Meta = Record<string, unknown>
type Entry = { key: string; meta: Meta }
type Entries = Record<string, { metas: Meta[] }>
export type PresenceChange = { joins: Entries; leaves: Entries }

function groupByKey(entries: Iterable<Entry>): Entries {
  const grouped: Entries = {}
  for (const { key, meta } of entries) {
    grouped[key] ??= { metas: [] }
    grouped[key].metas.push(meta)
  }
  return grouped
}

/** Tracks who is online, with one entry per connection, grouped by user id. */
export function createPresence<Member extends object>() {
  /** The entries that all members of the channel have received. */
  const published = new Map<Member, Entry>()
  /** The changes since then: a member's latest entry, or `undefined` without one. */
  const changes = new Map<Member, Entry | undefined>()

  return {
    /** Returns what the other members know. Later changes follow with the next call of `publishChanges`. */
    state: (): Entries => groupByKey(published.values()),
    /** Adds an entry, or replaces the member's former one. */
    track(member: Member, key: string, content: Meta) {
      // The reference is unique even after a restart, because pages compare it with entries from before.
      changes.set(member, { key, meta: { ...content, phx_ref: randomUUID() } })
    },
    untrack(member: Member) {
      changes.set(member, undefined)
    },
    /** Returns the difference between what the members know and the latest entries. */
    publishChanges(): PresenceChange | undefined {
      const joined: Entry[] = []
      const left: Entry[] = []
      for (const [member, entry] of changes) {
        const formerEntry = published.get(member)
        if (formerEntry) left.push(formerEntry)
        if (entry) {
          if (formerEntry) entry.meta.phx_ref_prev = formerEntry.meta.phx_ref
          joined.push(entry)
          published.set(member, entry)
        } else published.delete(member)
      }
      changes.clear()
      return joined.length + left.length > 0 ? { joins: groupByKey(joined), leaves: groupByKey(left) } : undefined
    },
  }
}
