/*
 * Stores the latest completed matches of each game in a local record, newest first. New matches
 * are cleaned up, inserted by their end time and cut to the limit. Reading drops invalid entries
 * one by one, so a damaged entry does not cost the player the rest of the history.
 */
import * as v from 'valibot'
import type { ProductId } from '../../shell/product/product'
import { createLocalRecord } from '../../shell/storage/localRecord'
import { DEFAULT_GAME, recordPerGame } from './recordPerGame'

export const MATCH_HISTORY_LIMIT = 20

const itemSchema = v.object({
  id: v.string(),
  /** Time at which the match ended, in ISO format. */
  endedAt: v.string(),
  /** Result for the player's team. */
  outcome: v.picklist(['won', 'lost', 'tied']),
  /** Remaining lifelines of the player's team. */
  myLives: v.number(),
  opLives: v.number(),
  mode: v.picklist(['quickplay', 'private']),
})

export type MatchHistoryItem = v.InferOutput<typeof itemSchema>
export type MatchHistoryOutcome = MatchHistoryItem['outcome']
export type MatchHistoryMode = MatchHistoryItem['mode']
export type MatchHistoryEntry = Omit<MatchHistoryItem, 'id' | 'endedAt'> &
  Partial<Pick<MatchHistoryItem, 'id' | 'endedAt'>>

const isMatchHistoryItem = (value: unknown): value is MatchHistoryItem => v.is(itemSchema, value)

const items = v.pipe(
  v.array(v.unknown()),
  v.transform((entries) => entries.filter(isMatchHistoryItem)),
)

/** Completed matches of each game, the latest first. Use with `useLocalRecord`. */
export const MATCH_HISTORY = recordPerGame((gameId) =>
  createLocalRecord<{ items: readonly MatchHistoryItem[] }>({
    key: `${gameId}.matchHistory.v1`,
    schema: v.object({ items: v.fallback(items, []) }),
    initial: () => ({ items: [] }),
  }),
)

export function listMatchHistory(limit = MATCH_HISTORY_LIMIT, gameId: ProductId = DEFAULT_GAME): MatchHistoryItem[] {
  // Limits outside 0 to 20 are clamped. NaN passes through `Math.min` and `Math.max`, and `slice`
  // treats it as 0, so the list is empty.
  return MATCH_HISTORY[gameId].read().items.slice(0, Math.max(0, Math.min(limit, MATCH_HISTORY_LIMIT)))
}

function newItemId(): string {
  // The padding keeps the random part at six characters: 0.5 is "0.i" in base 36, which gives
  // "i00000".
  return `m_${Date.now().toString(36)}_${Math.random().toString(36).slice(2, 8).padEnd(6, '0')}`
}

const toWholeLifelines = (lives: number) => Math.max(0, Math.floor(lives))

/** Adds a match. Without `endedAt`, the match has just ended. */
export function appendMatchHistory(entry: MatchHistoryEntry, gameId: ProductId = DEFAULT_GAME): MatchHistoryItem {
  const item: MatchHistoryItem = {
    id: entry.id ?? newItemId(),
    endedAt: entry.endedAt ?? new Date().toISOString(),
    outcome: entry.outcome,
    myLives: toWholeLifelines(entry.myLives),
    opLives: toWholeLifelines(entry.opLives),
    mode: entry.mode,
  }
  MATCH_HISTORY[gameId].update(({ items }) => {
    // Only a match with a given end time can be placed below later ones. A match that has just
    // ended goes first even if the device's clock was set back.
    const isLater = ({ endedAt }: MatchHistoryItem) => Boolean(entry.endedAt) && endedAt > item.endedAt
    const earlierItems = items.filter((other) => !isLater(other))
    return { items: [...items.filter(isLater), item, ...earlierItems].slice(0, MATCH_HISTORY_LIMIT) }
  })
  return item
}
