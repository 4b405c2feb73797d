import type { EventBracketRow, EventLeaderboardRow, EventMatchRow } from './bracketRows'

export type LiveBracketStatus = 'idle' | 'loading' | 'subscribed' | 'polling' | 'error'

export type LiveBracketState = {
  readonly status: LiveBracketStatus
  readonly bracket: EventBracketRow | null
  readonly matches: readonly EventMatchRow[]
  readonly leaderboard: readonly EventLeaderboardRow[]
  /** Time of the last change, in milliseconds since the epoch. */
  readonly lastUpdatedAt: number
  readonly error: string | null
}

export const LIVE_BRACKET_INITIAL_STATE: LiveBracketState = Object.freeze({
  status: 'idle',
  bracket: null,
  matches: [],
  leaderboard: [],
  lastUpdatedAt: 0,
  error: null,
})

/** A changed database row. For deleted rows the database sends only the key. */
export type RowChange<Row, Key = Row> =
  { readonly kind: 'insert' | 'update'; readonly row: Row } | { readonly kind: 'delete'; readonly row: Key }

export type BracketChange = RowChange<EventBracketRow, { readonly phase_key: string }>
export type MatchChange = RowChange<EventMatchRow, { readonly id: string }>

/**
 * Returns whether a change belongs to the phase. A deleted match has no phase key and is accepted for every phase,
 * because removing an unknown id has no effect.
 */
export const isChangeForPhase = ({ row }: RowChange<object>, phaseKey: string): boolean =>
  !('phase_key' in row) || row.phase_key === phaseKey

export const applyBracketChange = (state: LiveBracketState, { kind, row }: BracketChange): LiveBracketState => ({
  ...state,
  bracket: kind === 'delete' ? null : row,
})

export function applyMatchChange(state: LiveBracketState, { kind, row }: MatchChange): LiveBracketState {
  const otherMatches = state.matches.filter(({ id }) => id !== row.id)
  const matches = kind === 'delete' ? otherMatches : [...otherMatches, row]
  return { ...state, matches: matches.sort(byBracketPosition) }
}

const byBracketPosition = (a: EventMatchRow, b: EventMatchRow) =>
  a.round_index - b.round_index || a.match_index - b.match_index

export function liveBracketErrorText(failure: unknown): string {
  const text = failure instanceof Error ? failure.message : failure
  return typeof text === 'string' && text ? text : 'unknown error'
}

/** Returns the first characters of an id, for players whose name is unknown. */
export const shortUserId = (id: string | null): string => id?.slice(0, 8) || '—'
