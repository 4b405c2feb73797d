/*
 * Condenses a finished game into a flat record and keeps it in session storage. The move listener
 * of the match calls the save function when the phase changes to `MATCH_OVER`; the summary is then
 * computed from the game and written to the record. The schema is the single source of the
 * record's type.
 */
import * as v from 'valibot'
import { createLocalRecord } from '../../shell/storage/localRecord'
import { ZOZE_SUITS } from '../rules/zozeCards'
import { ZOZE_SEATS, zozeTeamOfSeat } from '../rules/zozeSeats'
import type { ZozeGame } from './zozeGame'
import { ZOZE_PLAYER_NAMES } from './zozeRoster'

/**
 * Accepts whole numbers from 0 upwards.
 */
const count = v.pipe(v.number(), v.integer(), v.minValue(0))
const seat = v.picklist(ZOZE_SEATS)

const schema = v.object({
  ts: v.number(),
  result: v.picklist(['win', 'loss']),
  dastsFor: count,
  dastsAgainst: count,
  kotsFor: count,
  kotsAgainst: count,
  totalTricks: count,
  tricksFor: count,
  zozeDeclarations: v.array(v.object({ suit: v.picklist(ZOZE_SUITS), bySeat: seat, dastIndex: count })),
  durationMs: v.number(),
  playerNames: v.object({ S1: v.string(), S2: v.string(), S3: v.string(), S4: v.string() }),
  humanSeat: seat,
  mvpSeat: seat,
  /** The time for which the match was paused. It is part of `durationMs`. */
  awayMs: v.optional(v.number(), 0),
})

export type ZozeMatchSummary = v.InferOutput<typeof schema>

/** The latest finished match in this tab. */
export const lastMatchSummary = createLocalRecord<ZozeMatchSummary | null>({
  key: 'sarvel:last-match-summary',
  schema: v.nullable(schema),
  // Stands for a tab in which no match has been finished yet, which is why the schema is nullable.
  initial: () => null,
  area: 'session',
})

/**
 * Expects a finished match, because any winner other than the own team, even a missing one, counts
 * as a loss.
 */
function summarizeMatch(game: ZozeGame, awayMs: number, nowMs: number): ZozeMatchSummary {
  const { match, declarations, trickWinners, startedAtMs } = game
  const ownTeam = zozeTeamOfSeat(match.humanSeat)
  const otherTeam = ownTeam === 'A' ? 'B' : 'A'
  const kots = match.completedDasts.filter(({ isKot }) => isKot)
  const kotsFor = kots.filter(({ winningTeamId }) => winningTeamId === ownTeam).length
  // Counts over the whole match, since `trickWinners` is not reset between Dasts. The strict
  // comparison for `mvpSeat` below lets the earlier seat win a tie: with 20, 25, 25 and 18 tricks
  // the second seat is chosen.
  const tricksOf = (seat: string) => trickWinners.filter((winner) => winner === seat).length
  return {
    ts: nowMs,
    result: match.matchWinnerTeamId === ownTeam ? 'win' : 'loss',
    dastsFor: match.dastsWonInMatch[ownTeam],
    dastsAgainst: match.dastsWonInMatch[otherTeam],
    kotsFor,
    kotsAgainst: kots.length - kotsFor,
    totalTricks: trickWinners.length,
    tricksFor: trickWinners.filter((winner) => zozeTeamOfSeat(winner) === ownTeam).length,
    zozeDeclarations: [...declarations],
    durationMs: nowMs - startedAtMs,
    playerNames: { ...ZOZE_PLAYER_NAMES },
    humanSeat: match.humanSeat,
    mvpSeat: ZOZE_SEATS.reduce((best, next) => (tricksOf(next) > tricksOf(best) ? next : best)),
    awayMs,
  }
}

/**
 * A failed write only logs a warning, so the end of the match is not disturbed.
 */
export function saveMatchSummary(game: ZozeGame, awayMs: number): void {
  const isSaved = lastMatchSummary.write(summarizeMatch(game, awayMs, Date.now()))
  if (!isSaved) console.warn('Sarvel — could not persist match summary', new Error('The browser refused to store it.'))
}
