import * as v from 'valibot'
import { onSignOut } from '../../accounts/session/useAuth'
import type { MatchState } from '../../engine/match/matchState'
import { highestBid } from '../../engine/match/scoring'
import { CARD_POINTS, SUITS } from '../../engine/rules/cards'
import { bidderTarget } from '../../engine/rules/handOutcome'
import { SEATS } from '../../engine/rules/seats'
import { readText, removeText, writeText } from '../../shell/storage/storage'

const seat = v.picklist(SEATS)
const team = v.picklist(['A', 'B'])
const bySeat = v.object({ P1: v.number(), P2: v.number(), P3: v.number(), P4: v.number() })
const byTeam = v.object({ A: v.number(), B: v.number() })

const handSchema = v.object({
  bidder: seat,
  bid: v.number(),
  /** The points that the bidding team needed. */
  target: v.number(),
  trump: v.picklist(SUITS),
  trumpMode: v.picklist(['OPEN', 'CLOSED']),
  winner: team,
  /** The card points of each team. */
  points: byTeam,
  /** The card points in the tricks that each seat has won. */
  pointsOfSeat: bySeat,
  tricksOfSeat: bySeat,
})

const matchLogSchema = v.object({
  matchId: v.string(),
  mode: v.picklist(['quick', 'practice', 'match']),
  tableTier: v.optional(v.string()),
  /** The fields with which the match's reward was claimed. */
  reward: v.object({
    mode: v.string(),
    outcome: v.picklist(['win', 'loss', 'draw']),
    matchType: v.string(),
    handsPlayed: v.number(),
  }),
  /** The account that played the match; null for a guest. */
  userId: v.nullable(v.string()),
  seatNames: v.object({ P1: v.string(), P2: v.string(), P3: v.string(), P4: v.string() }),
  /** The lifelines that each team had left at the end of the match. */
  lifelines: byTeam,
  hands: v.array(handSchema),
  durationMs: v.number(),
})

export type HandLog = Readonly<v.InferOutput<typeof handSchema>>

/** The log of a local match, with one entry per hand. */
export type MatchLog = Readonly<v.InferOutput<typeof matchLogSchema>>

/** Returns the log entry of the hand that was just scored. */
export function logHand(match: Readonly<MatchState>): HandLog | null {
  const { handResult: result, trump, completedTricks } = match
  const bid = highestBid(match)
  if (!result || !trump || !bid) return null
  const pointsOfSeat = { P1: 0, P2: 0, P3: 0, P4: 0 }
  const tricksOfSeat = { P1: 0, P2: 0, P3: 0, P4: 0 }
  for (const { winner, cards } of completedTricks) {
    tricksOfSeat[winner] += 1
    for (const { card } of cards) pointsOfSeat[winner] += CARD_POINTS[card.rank]
  }
  return {
    bidder: result.bidder,
    bid: result.bid,
    target: bidderTarget(result.bid),
    trump: trump.card.suit,
    trumpMode: trump.mode,
    winner: result.winner,
    points: { A: result.askA, B: result.askB },
    pointsOfSeat,
    tricksOfSeat,
  }
}

const KEY = 'velmora304.matchStory.v1'

/** The last log, if the browser's storage is not available. It is lost when the page is reloaded. */
let unsavedLog: MatchLog | null = null

onSignOut(() => {
  unsavedLog = null
  removeText(KEY, 'session')
})

/** Saves the log in the session storage, so that the summary survives a reload. */
export function saveMatchLog(log: MatchLog): void {
  unsavedLog = writeText(KEY, JSON.stringify(log), 'session') ? null : log
  if (unsavedLog) removeText(KEY, 'session')
}

export function readMatchLog(): MatchLog | null {
  if (unsavedLog) return unsavedLog
  try {
    const parsed = v.safeParse(matchLogSchema, JSON.parse(readText(KEY, 'session') ?? 'null'))
    return parsed.success ? parsed.output : null
  } catch {
    return null
  }
}
