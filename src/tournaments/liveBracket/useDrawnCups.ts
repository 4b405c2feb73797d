import { useEffect } from 'react'
import * as v from 'valibot'
import { backendOrNothing, getBackendClient } from '../../shell/backend/backend'
import { followChannel } from '../../shell/backend/liveChannel'
import { readRows } from '../../shell/backend/procedure'
import { useBackendCall } from '../../shell/backend/useBackendCall'

/** A cup that was seeded or cancelled at the end of the open round. */
export type DrawnCup = {
  readonly isCancelled: boolean
  /** Number of players in the cup. */
  readonly players: number
  /** Total prize in coins; null before the seeding. */
  readonly prizePool: number | null
  /** True if the prizes have been paid. */
  readonly isPaid: boolean
}

/** Cups by event slug. */
export type DrawnCups = ReadonlyMap<string, DrawnCup>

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
const NONE: DrawnCups = new Map()

async function fetchDrawnCups() {
  const question = backendOrNothing()
    ?.from('tournament_event_brackets')
    .select('event_slug, participant_count, status, prize_pool, closed_at')
    .eq('phase_key', 'cup')
  const answer = await readRows(question, cupRows)
  if (!answer.ok) return answer
  const cups = answer.value.map((row): [string, DrawnCup] => [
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
export const drawnCupOf = (cups: DrawnCups | undefined, slug: string): DrawnCup | null | undefined =>
  cups && (cups.get(slug) ?? null)

/** Returns all seeded and cancelled cups, and updates when one changes. Undefined until they are loaded. */
export function useDrawnCups(): DrawnCups | undefined {
  const answer = useBackendCall<DrawnCups>('drawn cups', fetchDrawnCups)
  const { reload } = answer
  useEffect(
    () =>
      followChannel(getBackendClient, 'tournament-cups', {}, (channel) => {
        channel.on('postgres_changes', BRACKET_CHANGES, reload).subscribe((status) => {
          if (status === 'SUBSCRIBED') reload()
        })
      }),
    [reload],
  )
  if ('value' in answer && answer.value) return answer.value
  // If loading has failed, an empty list is returned, so that pages show the dates of the calendar.
  return answer.kind === 'loading' ? undefined : NONE
}
