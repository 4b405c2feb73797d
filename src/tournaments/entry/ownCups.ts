import * as v from 'valibot'
import type { PlayerIdentity } from '../../accounts/session/playerIdentity'
import { callProcedure, type ProcedureClient, type ProcedureResult } from '../../shell/backend/procedure'
import type { CallState } from '../../shell/backend/useBackendCall'

/** The next match of the player's pair in a cup, or the last one if the pair is out. */
export type OwnMatch = {
  readonly phaseKey: string
  readonly round: number
  readonly place: number
  /** Number of pairs in the round of this match. */
  readonly pairs: number
  /** What the match meant for the player's pair; null until it is decided. */
  readonly result: 'won' | 'lost' | 'unplayed' | null
}

export type OwnCup = {
  /** True if the entry fee was refunded. */
  readonly isRefunded: boolean
  /** True if the pairs have been drawn. A player without a match is then not in the cup. */
  readonly isSeeded: boolean
  readonly match: OwnMatch | null
  /** The rank of the player's pair at the final table; null before its first match there. */
  readonly finalRank: number | null
  /** Name of the player's partner; null without a partner, or if the partner's account was deleted. */
  readonly partner: string | null
  readonly prizeCoins: number
}

/** The player's entries by event slug. */
export type OwnCups = ReadonlyMap<string, OwnCup>

const rows = v.array(
  v.object({
    event_slug: v.string(),
    is_refunded: v.boolean(),
    is_seeded: v.boolean(),
    phase_key: v.nullable(v.string()),
    round_index: v.nullable(v.number()),
    match_index: v.nullable(v.number()),
    pairs: v.nullable(v.number()),
    match_status: v.nullable(v.string()),
    has_won: v.nullable(v.boolean()),
    place: v.nullable(v.number()),
    partner_name: v.nullable(v.string()),
    prize_coins: v.nullable(v.number()),
  }),
)
type CupRow = v.InferOutput<typeof rows>[number]

function resultOf({ match_status, has_won }: CupRow): OwnMatch['result'] {
  if (has_won !== null) return has_won ? 'won' : 'lost'
  return match_status === 'scheduled' || match_status === 'live' ? null : 'unplayed'
}

const toCup = (row: CupRow): OwnCup => ({
  isRefunded: row.is_refunded,
  isSeeded: row.is_seeded,
  match: row.phase_key
    ? {
        phaseKey: row.phase_key,
        round: row.round_index ?? 0,
        place: row.match_index ?? 0,
        pairs: row.pairs ?? 0,
        result: resultOf(row),
      }
    : null,
  finalRank: row.place,
  partner: row.partner_name,
  prizeCoins: row.prize_coins ?? 0,
})

export async function fetchOwnCups(client?: ProcedureClient): Promise<ProcedureResult<OwnCups>> {
  const result = await callProcedure('get_my_cups_v1', {}, rows, { client, resultShape: 'whole' })
  if (!result.ok) return result
  return { ok: true, value: new Map(result.value.map((row) => [row.event_slug, toCup(row)])) }
}

/** The player's entry in one event. */
export type OwnEntryState =
  /** The identity or the entries are still loading. */
  | { readonly kind: 'unknown' }
  /** Loading the entries has failed. */
  | { readonly kind: 'unreadable' }
  | { readonly kind: 'guest' }
  | { readonly kind: 'absent' }
  | ({ readonly kind: 'entered' } & OwnCup)

export function ownEntryStateIn(
  slug: string,
  identityKind: PlayerIdentity['kind'],
  result: CallState<OwnCups>,
): OwnEntryState {
  if (identityKind !== 'member') return { kind: identityKind }
  const cups = 'value' in result ? result.value : undefined
  if (!cups) return { kind: result.kind === 'failed' || result.kind === 'unavailable' ? 'unreadable' : 'unknown' }
  const cup = cups.get(slug)
  return cup ? { kind: 'entered', ...cup } : { kind: 'absent' }
}
