import { useEffect } from 'react'
import * as v from 'valibot'
import { backendOrUndefined, getBackendClient } from '../../shell/backend/backend'
import { subscribeToChannel } from '../../shell/backend/liveChannel'
import { readRows } from '../../shell/backend/procedure'
import { useBackendCall } from '../../shell/backend/useBackendCall'

/** A cup that was seeded or cancelled at the end of the open round. */
export type SeededCup = {
  readonly isCancelled: boolean
  /** Number of players in the cup. */
  readonly players: number
  /** Total prize in coins; null if the cup was cancelled instead of seeded. */
  readonly prizePool: number | null
  /** True if the prizes have been paid. */
  readonly isPaid: boolean
}

/** Cups by event slug. */
export type SeededCups = ReadonlyMap<string, SeededCup>

const cupRows = v.array(
  v.object({
    event_slug: v.string(),
    participant_count: v.number(),
    status: v.string(),
    prize_pool: v.nullable(v.number()),
    closed_at: v.nullable(v.string()),
  }),
)
const BRACKET_CHANGES = { event: '*', schema: 'public', table: 'tournament_event_brackets' } as const
const NO_CUPS: SeededCups = new Map()

async function fetchSeededCups() {
  const client = backendOrUndefined()
    ?.from('tournament_event_brackets')
    .select('event_slug, participant_count, status, prize_pool, closed_at')
    .eq('phase_key', 'cup')
  const result = await readRows(client, cupRows)
  if (!result.ok) return result
  const cups = result.value.map((row): [string, SeededCup] => [
    row.event_slug,
    {
      isCancelled: row.status === 'cancelled',
      players: row.participant_count,
      prizePool: row.prize_pool,
      isPaid: row.status !== 'cancelled' && row.closed_at !== null,
    },
  ])
  return { ok: true, value: new Map(cups) } as const
}

/** Returns the cup of an event: null before the seeding, undefined until the cups are loaded. */
export const seededCupOf = (cups: SeededCups | undefined, slug: string): SeededCup | null | undefined =>
  cups && (cups.get(slug) ?? null)

/** Returns all seeded and cancelled cups, and updates when one changes. Undefined until they are loaded. */
export function useSeededCups(): SeededCups | undefined {
  const result = useBackendCall<SeededCups>('drawn cups', fetchSeededCups)
  const { reload } = result
  useEffect(
    () =>
      subscribeToChannel(getBackendClient, {
        name: 'tournament-cups',
        listen: (channel) => channel.on('postgres_changes', BRACKET_CHANGES, reload),
        onJoined: reload,
      }),
    [reload],
  )
  if ('value' in result && result.value) return result.value
  // If loading has failed, an empty list is returned. Pages then show only what the calendar contains.
  return result.kind === 'loading' ? undefined : NO_CUPS
}
