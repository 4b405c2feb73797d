import { useEffect } from 'react'
import * as v from 'valibot'
import { backendOrNothing, getBackendClient } from '../../shell/backend/backend'
import { followChannel } from '../../shell/backend/liveChannel'
import { readRows } from '../../shell/backend/procedure'
import { useBackendCall } from '../../shell/backend/useBackendCall'

/** What became of an event when its open round ended, and later. */
export type DrawnCup = {
  readonly isCancelled: boolean
  /** How many have a place in the cup. */
  readonly players: number
  /** What the winners get, from the draw on. */
  readonly prizePool: number | null
  /** They have got it. */
  readonly isPaid: boolean
}

/** The cups by the slugs of their events. */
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

/** One of them: null where none is drawn, undefined as long as they are not read. */
export const drawnCupOf = (cups: DrawnCups | undefined, slug: string): DrawnCup | null | undefined =>
  cups && (cups.get(slug) ?? null)

/** The cups that are drawn or cancelled; undefined until they are read. An open page hears of each. */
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
  // Without an answer the calendar alone has to do.
  return answer.kind === 'loading' ? undefined : NONE
}
