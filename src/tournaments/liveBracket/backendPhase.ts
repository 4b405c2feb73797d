import type { RealtimeChannel, SupabaseClient } from '@supabase/supabase-js'
import * as v from 'valibot'
import { answerWithin } from '../../shell/backend/answerWithin'
import { isRecord } from '../../shell/backend/backend'
import { followChannel } from '../../shell/backend/liveChannel'
import {
  type EventBracketRow,
  type EventLeaderboardRow,
  type EventMatchRow,
  fetchBracket,
  fetchLeaderboard,
  fetchMatches,
  PHASE_TABLES,
} from './bracketRows'
import { isChangeForPhase, liveBracketErrorText, type RowChange } from './liveBracketState'

export type PhaseRows = {
  readonly bracket: EventBracketRow | null
  readonly matches: readonly EventMatchRow[]
  readonly leaderboard: readonly EventLeaderboardRow[]
}

export type PhaseNews =
  | { readonly about: 'bracket'; readonly change: RowChange<EventBracketRow> }
  | { readonly about: 'match'; readonly change: RowChange<EventMatchRow> }
  /** Places shift with every result, so the whole list has to be read again. */
  | { readonly about: 'leaderboard' }
  | { readonly about: 'channel'; readonly report: 'joined' }
  | { readonly about: 'channel'; readonly report: 'lost'; readonly error?: string }

/** Where a phase's rows come from. */
export type PhaseSource = {
  load(): Promise<PhaseRows>
  loadLeaderboard(): Promise<readonly EventLeaderboardRow[]>
  /** Tells of every change from now on. Answers how to stop that. */
  follow(tell: (news: PhaseNews) => void): () => void
}

const PATIENCE_MS = 15_000

export function backendPhase(client: SupabaseClient, eventSlug: string, phaseKey: string): PhaseSource {
  const loadLeaderboard = () => answerWithin(PATIENCE_MS, fetchLeaderboard(client, eventSlug, phaseKey))
  return {
    async load() {
      const [bracket, matches, leaderboard] = await Promise.all([
        answerWithin(PATIENCE_MS, fetchBracket(client, eventSlug, phaseKey)),
        answerWithin(PATIENCE_MS, fetchMatches(client, eventSlug, phaseKey)),
        loadLeaderboard(),
      ])
      return { bracket, matches, leaderboard }
    },
    loadLeaderboard,
    follow: (tell) =>
      followChannel(
        () => client,
        `tournament-live-${eventSlug}-${phaseKey}`,
        {},
        (channel) => {
          try {
            listen(channel, eventSlug, phaseKey, tell)
          } catch (failure) {
            tell({ about: 'channel', report: 'lost', error: liveBracketErrorText(failure) })
          }
        },
      ),
  }
}

function listen(channel: RealtimeChannel, eventSlug: string, phaseKey: string, tell: (news: PhaseNews) => void) {
  const rowsOf = <Row extends { phase_key: string }>(
    table: keyof typeof PHASE_TABLES,
    schema: v.GenericSchema<unknown, Row>,
    take: (change: RowChange<Row>) => void,
  ) =>
    channel.on(
      'postgres_changes',
      { event: '*', schema: 'public', table, filter: `event_slug=eq.${eventSlug}` },
      (payload) => {
        const change = changeOf(payload, schema)
        if (change && isChangeForPhase(change, phaseKey)) take(change)
      },
    )
  rowsOf('tournament_event_brackets', PHASE_TABLES.tournament_event_brackets, (change) =>
    tell({ about: 'bracket', change }),
  )
  rowsOf('tournament_event_matches', PHASE_TABLES.tournament_event_matches, (change) =>
    tell({ about: 'match', change }),
  )
  rowsOf('tournament_event_leaderboards', PHASE_TABLES.tournament_event_leaderboards, () =>
    tell({ about: 'leaderboard' }),
  )
  channel.subscribe((status) => {
    if (status === 'SUBSCRIBED') tell({ about: 'channel', report: 'joined' })
    if (status === 'CHANNEL_ERROR' || status === 'TIMED_OUT') tell({ about: 'channel', report: 'lost' })
  })
}

const KINDS = { INSERT: 'insert', UPDATE: 'update', DELETE: 'delete' } as const

function changeOf<Row>(
  { eventType, new: now, old: before }: { eventType: keyof typeof KINDS; new: unknown; old: unknown },
  schema: v.GenericSchema<unknown, Row>,
): RowChange<Row> | undefined {
  const row = v.safeParse(schema, isRecord(now) && Object.keys(now).length > 0 ? now : before)
  return row.success ? { kind: KINDS[eventType], row: row.output } : undefined
}
