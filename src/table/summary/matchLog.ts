import * as v from 'valibot'
import { onSignOut } from '../../accounts/session/authStore'
import type { MatchState } from '../../engine/match/matchState'
import { highestBid } from '../../engine/match/scoring'
import { CARD_POINTS, SUITS } from '../../engine/rules/cards'
import { bidderTarget } from '../../engine/rules/handOutcome'
import { SEATS } from '../../engine/rules/seats'
import { createLocalRecord } from '../../shell/storage/localRecord'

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

/** The log of the last match. It is stored for the tab, so that the summary survives a reload. */
const lastMatchLog = createLocalRecord<MatchLog | null>({
  key: 'velmora304.matchStory.v1',
  area: 'session',
  schema: matchLogSchema,
  initial: () => null,
})

onSignOut(lastMatchLog.clear)

export const saveMatchLog = (log: MatchLog): void => void lastMatchLog.write(log)
export const readMatchLog = lastMatchLog.read
