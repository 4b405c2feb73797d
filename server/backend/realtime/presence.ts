import { randomUUID } from 'node:crypto'

type Meta = Record<string, unknown>
type Entries = Record<string, { metas: Meta[] }>
export type PresenceChange = { joins: Entries; leaves: Entries }

const entriesOf = (entry: { key: string; meta: Meta } | undefined): Entries =>
  entry ? { [entry.key]: { metas: [entry.meta] } } : {}

/** Tracks who is online, with one entry per connection, grouped by user id. */
export function createPresence<Member extends object>() {
  const entries = new Map<Member, { key: string; meta: Meta }>()

  return {
    state(): Entries {
      const everybody: Entries = {}
      for (const { key, meta } of entries.values()) {
        everybody[key] ??= { metas: [] }
        everybody[key].metas.push(meta)
      }
      return everybody
    },
    /** Adds an entry, or replaces the member's former one. */
    track(member: Member, key: string, content: Meta): PresenceChange {
      const formerEntry = entries.get(member)
      // The reference is unique even after a restart, because pages compare it with entries from before.
      const meta: Meta = { ...content, phx_ref: randomUUID() }
      if (formerEntry) meta.phx_ref_prev = formerEntry.meta.phx_ref
      const entry = { key, meta }
      entries.set(member, entry)
      return { joins: entriesOf(entry), leaves: entriesOf(formerEntry) }
    },
    untrack(member: Member): PresenceChange | undefined {
      const entry = entries.get(member)
      if (!entry) return undefined
      entries.delete(member)
      return { joins: {}, leaves: entriesOf(entry) }
    },
  }
}
