// Plays a part of the matches between two teams of bots, in a process of its own.
import { playMatchOf29 } from './playMatchOf29'
import { playMatchOf304 } from './playMatchOf304'
import type { MatchResult, TeamStyle } from './teamStyle'

const PLAY_MATCH = { 304: playMatchOf304, 29: playMatchOf29 }

export interface MatchBatch {
  readonly game: keyof typeof PLAY_MATCH
  readonly first: TeamStyle
  readonly second: TeamStyle
  /** Index of the first match to play; even. */
  readonly fromMatch: number
  readonly toMatch: number
}

export type BatchTotals = Omit<MatchResult, 'winner'> & {
  /** Matches that the first team has won. */
  readonly won: number
}

/** Plays every match twice with the same cards. The two teams swap seats in between. */
function playBatch({ game, first, second, fromMatch, toMatch }: MatchBatch): BatchTotals {
  const totals = { won: 0, hands: 0, handsWithSecondBid: 0 }
  for (let i = fromMatch; i < toMatch; i++) {
    const isFirstTeamA = i % 2 === 0
    const teams = isFirstTeamA ? { A: first, B: second } : { A: second, B: first }
    const { winner, hands, handsWithSecondBid } = PLAY_MATCH[game](Math.floor(i / 2), teams)
    if (winner === (isFirstTeamA ? 'A' : 'B')) totals.won += 1
    totals.hands += hands
    totals.handsWithSecondBid += handsWithSecondBid
  }
  return totals
}

process.once('message', (batch: MatchBatch) => {
  process.send?.(playBatch(batch), () => process.disconnect())
})
