/*
 * Loads the rows of one tournament phase from Supabase and turns later database changes into
 * `PhaseEvent`s. Loading sends the three table queries in parallel. Changes come through one
 * channel with a listener for each table, and are passed on only if their row fits the schema and
 * belongs to the phase. No rows are kept here, so the subscriber has to merge changes into the
 * loaded rows itself, and uses the "joined" and "lost" reports to decide when to load again.
 */
import type { RealtimeChannel, SupabaseClient } from '@supabase/supabase-js'
import * as v from 'valibot'
import { subscribeToChannel } from '../../shell/backend/liveChannel'
import { withTimeout } from '../../shell/backend/withTimeout'
import {
  type EventBracketRow,
  type EventLeaderboardRow,
  type EventMatchRow,
  fetchBracket,
  fetchLeaderboard,
  fetchMatches,
  PHASE_TABLES,
} from './bracketRows'
import {
  type BracketChange,
  isChangeForPhase,
  liveBracketErrorText,
  type MatchChange,
  type RowChange,
} from './liveBracketState'

/**
 * `bracket` is null if the phase has no bracket row; the lists are then not necessarily empty,
 * because each table is queried separately.
 */
export type PhaseRows = {
  readonly bracket: EventBracketRow | null
  readonly matches: readonly EventMatchRow[]
  readonly leaderboard: readonly EventLeaderboardRow[]
}

export type PhaseEvent =
  | { readonly about: 'bracket'; readonly change: BracketChange }
  | { readonly about: 'match'; readonly change: MatchChange }
  /**
   * The leaderboard has changed and must be loaded again. The event contains no rows, because one match can change many
   * ranks.
   */
  | { readonly about: 'leaderboard' }
  | { readonly about: 'channel'; readonly report: 'joined' }
  | { readonly about: 'channel'; readonly report: 'lost'; readonly error?: string }

/** Provides the data of a tournament phase, and reports later changes. */
export type PhaseSource = {
  load(): Promise<PhaseRows>
  loadLeaderboard(): Promise<readonly EventLeaderboardRow[]>
  /** Calls the listener for each change from now on. Returns a function that ends the subscription. */
  subscribe(listener: (event: PhaseEvent) => void): () => void
}

/**
 * Applies to each request separately, not to their sum.
 */
const TIMEOUT_MS = 15_000

export function createPhaseSource(client: SupabaseClient, eventSlug: string, phaseKey: string): PhaseSource {
  const loadLeaderboard = () => withTimeout(TIMEOUT_MS, fetchLeaderboard(client, eventSlug, phaseKey))
  return {
    async load() {
      // If one request fails or times out, the whole load is rejected, so callers never get the
      // rows of only some tables.
      const [bracket, matches, leaderboard] = await Promise.all([
        withTimeout(TIMEOUT_MS, fetchBracket(client, eventSlug, phaseKey)),
        withTimeout(TIMEOUT_MS, fetchMatches(client, eventSlug, phaseKey)),
        loadLeaderboard(),
      ])
      return { bracket, matches, leaderboard }
    },
    loadLeaderboard,
    subscribe: (listener) =>
      subscribeToChannel(() => client, {
        name: `tournament-live-${eventSlug}-${phaseKey}`,
        listen: (channel) => listen(channel, eventSlug, phaseKey, listener),
        onJoined: () => listener({ about: 'channel', report: 'joined' }),
        // Spreading `false` adds nothing, so `error` is absent, not undefined, when the channel
        // was lost without a thrown value.
        onLost: (thrown) =>
          listener({
            about: 'channel',
            report: 'lost',
            ...(thrown !== undefined && { error: liveBracketErrorText(thrown) }),
          }),
      }),
  }
}

function listen(channel: RealtimeChannel, eventSlug: string, phaseKey: string, listener: (event: PhaseEvent) => void) {
  const subscribe = <Row extends object, Key extends object>(
    table: keyof typeof PHASE_TABLES,
    row: v.GenericSchema<unknown, Row>,
    key: v.GenericSchema<unknown, Key>,
    onChange: (change: RowChange<Row, Key>) => void,
  ) =>
    channel.on(
      'postgres_changes',
      { event: '*', schema: 'public', table, filter: `event_slug=eq.${eventSlug}` },
      (payload) => {
        const change = parseRowChange(payload, row, key)
        // The channel filter covers only the event, so changes of its other phases arrive too. For
        // the phase "cup", an update with `phase_key` "final" is dropped here.
        if (change && isChangeForPhase(change, phaseKey)) onChange(change)
      },
    )
  const { tournament_event_brackets, tournament_event_matches, tournament_event_leaderboards } = PHASE_TABLES
  const phaseKeySchema = v.object({ phase_key: v.string() })
  subscribe('tournament_event_brackets', tournament_event_brackets, phaseKeySchema, (change) =>
    listener({ about: 'bracket', change }),
  )
  // The key schema strips everything but `id`, so a deleted match reaches `isChangeForPhase`
  // without a phase key and passes.
  subscribe('tournament_event_matches', tournament_event_matches, v.object({ id: v.string() }), (change) =>
    listener({ about: 'match', change }),
  )
  // The row is parsed only to check its phase; its content is not passed on.
  subscribe('tournament_event_leaderboards', tournament_event_leaderboards, phaseKeySchema, () =>
    listener({ about: 'leaderboard' }),
  )
}

/**
 * Reads the old row for deletions and the new row otherwise. A payload that doesn't fit gives
 * undefined instead of an exception, so the listener skips that one change and goes on with the
 * next.
 */
function parseRowChange<Row, Key>(
  { eventType, new: after, old: before }: { eventType: 'INSERT' | 'UPDATE' | 'DELETE'; new: unknown; old: unknown },
  rowSchema: v.GenericSchema<unknown, Row>,
  keySchema: v.GenericSchema<unknown, Key>,
): RowChange<Row, Key> | undefined {
  if (eventType === 'DELETE') {
    const key = v.safeParse(keySchema, before)
    return key.success ? { kind: 'delete', row: key.output } : undefined
  }
  const row = v.safeParse(rowSchema, after)
  return row.success ? { kind: eventType === 'INSERT' ? 'insert' : 'update', row: row.output } : undefined
}
