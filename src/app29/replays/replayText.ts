/*
 * Describes one row of the match table in words for the list of replays. The valibot schema gives
 * both the check of the row and its type, and `replayText` turns such a row into texts. A missing
 * finish time decides first between an unfinished match and a result.
 */
import * as v from 'valibot'
import { formatCountedNoun } from '../../shell/texts/countedNoun'
import { formatRelativeTime } from '../../shell/texts/relativeTime'

const numberColumn = v.nullable(v.number())

export const kestaniMatchRow = v.object({
  id: v.string(),
  created_at: v.string(),
  finished_at: v.nullable(v.string()),
  match_mode: v.string(),
  seed: v.nullable(v.number()),
  /** Team that won: "A" or "B". The player is always in team A. */
  winner_team: v.nullable(v.string()),
  total_hands_played: numberColumn,
  final_match_points_a: numberColumn,
  final_match_points_b: numberColumn,
})
export type KestaniMatchRow = v.InferOutput<typeof kestaniMatchRow>

/**
 * `Partial` makes a lookup possibly undefined, so the type itself calls for a fallback.
 */
const MODE_NAMES: Partial<Record<string, string>> = { quick_match: 'Quick match' }

/** An unfinished match counts as abandoned after this time. */
const MAX_MATCH_MS = 24 * 60 * 60 * 1000

const replayRelativeTime = (time: string, nowMs = Date.now()) => formatRelativeTime(time, nowMs, { from: 'hours' })

/** Returns the texts that describe a match in the list of replays. */
export function replayText(match: KestaniMatchRow, nowMs: number, isAbandoned = false) {
  // A mode without a name here is shown as it is stored.
  const mode = MODE_NAMES[match.match_mode] ?? match.match_mode
  const age = replayRelativeTime(match.created_at, nowMs)
  if (!match.finished_at) {
    // The age counts from the creation of the match. At exactly 24 hours it is still in progress,
    // because the comparison is strict.
    const isOver = isAbandoned || nowMs - Date.parse(match.created_at) > MAX_MATCH_MS
    const result = isOver ? 'Not finished' : 'In progress'
    return { result, mode, details: age, pill: isOver ? 'Not finished' : 'Live', tone: undefined }
  }
  const isWon = match.winner_team === 'A'
  // A null hand count drops its part of the details, while a count of 0 is kept. Null life points
  // leave an empty place.
  const { total_hands_played: hands, final_match_points_a: a, final_match_points_b: b } = match
  return {
    result: isWon ? 'Your team won' : 'Their team won',
    mode,
    details: `${hands === null ? '' : `${formatCountedNoun(hands, 'hand')} · `}life ${a ?? ''} – ${b ?? ''} · ${age}`,
    pill: isWon ? 'Won' : 'Lost',
    tone: isWon ? ('gold' as const) : undefined,
  }
}
