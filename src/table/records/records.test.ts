// @vitest-environment happy-dom
import { beforeEach, expect, it } from 'vitest'
import { getUnlockedAchievementIds } from '../../accounts/career/achievements'
import { getCareerStats } from '../../accounts/career/careerStats'
import { listMatchHistory } from '../../accounts/career/matchHistory'
import { reachedTrophies } from '../../accounts/profile/profileTrophies'
import type { SeatId } from '../../engine/rules/seats'
import type { TABLE_PHASE, TableView } from '../../engine/view/tableView'
import { PHASE_SAMPLE_STATES } from '../samples/phaseSamples'
import { recordMatchEnd } from './recordMatchEnd'
import { createTableRecorder, type MatchRecord } from './tableRecorder'

beforeEach(() => localStorage.clear())

const unlocked = () => [...getUnlockedAchievementIds()]
const reached = () => reachedTrophies(getCareerStats(), unlocked())

/** A table whose views are the samples with changes; each is shown twice, as redraws do. */
function openTable(match: MatchRecord = { mode: 'private', matchId: 'm1' }) {
  const record = createTableRecorder('velmora304')
  const show = (phase: TABLE_PHASE, changes: Partial<TableView> = {}) => {
    const sample = PHASE_SAMPLE_STATES.get(phase)
    if (!sample) throw new Error(phase)
    for (let i = 0; i < 2; i++) record({ ...sample, ...changes }, match)
  }
  const winTrick = (id: SeatId, trickNumber: number, changes: Partial<TableView> = {}) => {
    show('PLAYING')
    show('TRICK_PAUSE', { trickWinner: { id, trickNumber }, ...changes })
  }
  return { show, winTrick }
}

it('counts each hand and each trick once, also the same trick of two hands running', () => {
  const { show, winTrick } = openTable()
  for (let hand = 0; hand < 2; hand++) {
    show('DEAL_FIRST_4')
    winTrick('P4', 1)
    winTrick('P1', 3)
    expect(getCareerStats().handsPlayed, 'before it is over').toBe(hand)
    show('SCORECARD')
  }
  expect(getCareerStats()).toMatchObject({ handsPlayed: 2, tricksWon: 2, royalMatches: 0 })
  expect(unlocked()).toEqual(['ach_first_hand'])
})

it('sees a run of seven tricks within one hand only', () => {
  const { show, winTrick } = openTable()
  show('DEAL_FIRST_4')
  for (let trick = 3; trick <= 8; trick++) winTrick('P3', trick)
  show('DEAL_FIRST_4')
  for (let trick = 1; trick <= 6; trick++) winTrick('P3', trick)
  expect(unlocked()).not.toContain('ach_trick_streak_7')
  winTrick('P3', 7)
  expect(unlocked()).toContain('ach_trick_streak_7')
})

it('needs the Jack and the Queen face up for a royal match', () => {
  const { winTrick } = openTable()
  const [jack, king, ace, nine] = PHASE_SAMPLE_STATES.get('TRICK_PAUSE')?.trick ?? []
  const queen = { ...king, card: { ...king.card, id: 'H-Q', rank: 'Q' as const } }
  winTrick('P3', 1, { trick: [{ ...jack, visibility: 'CLOSED_UNREVEALED' }, queen, ace, nine] })
  expect(getCareerStats().royalMatches).toBe(0)
  winTrick('P3', 2, { trick: [jack, queen, ace, nine] })
  expect(getCareerStats().royalMatches).toBe(1)
})

it('gives the player nothing for what the other team achieves', () => {
  const { show, winTrick } = openTable()
  const [jack, king, ace, nine] = PHASE_SAMPLE_STATES.get('TRICK_PAUSE')?.trick ?? []
  const queen = { ...king, card: { ...king.card, id: 'H-Q', rank: 'Q' as const } }
  show('DEAL_FIRST_4')
  for (let trick = 1; trick <= 8; trick++) winTrick('P2', trick, { trick: [jack, queen, ace, nine] })
  const scorecard = PHASE_SAMPLE_STATES.get('SCORECARD')?.scorecard ?? null
  show('SCORECARD', { scorecard: scorecard && { ...scorecard, bidder: 'P2', bidderTeamPoints: 230 } })
  expect(getCareerStats()).toMatchObject({ royalMatches: 0, perfectBids: 0 })
  expect(unlocked()).toEqual(['ach_first_hand'])
})

it('calls a bid perfect that took exactly the points it needed', () => {
  const { show } = openTable()
  const play = (changes?: Partial<TableView>) => {
    show('PLAYING')
    show('SCORECARD', changes)
  }
  const scorecard = PHASE_SAMPLE_STATES.get('SCORECARD')?.scorecard ?? null
  play()
  play({ scorecard: scorecard && { ...scorecard, bidderTeamPoints: 130 } })
  expect(getCareerStats().perfectBids).toBe(0)
  play({ scorecard: scorecard && { ...scorecard, bidderTeamPoints: 230 } })
  expect(getCareerStats().perfectBids).toBe(1)
})

it('reaches a goal when a hand is over, not when a table opens, and not again on a table that opens on its result', () => {
  for (let visit = 0; visit < 20; visit++) openTable().show('DEAL_FIRST_4')
  openTable().show('SCORECARD')
  expect([getCareerStats().handsPlayed, unlocked(), reached()]).toEqual([0, [], []])
  const { show } = openTable()
  const scorecard = PHASE_SAMPLE_STATES.get('SCORECARD')?.scorecard ?? null
  for (const handWinnerTeam of ['B', 'A'] as const) {
    show('DEAL_FIRST_4')
    show('PLAYING')
    show('SCORECARD', { scorecard: scorecard && { ...scorecard, handWinnerTeam } })
    expect(reached()).toEqual(handWinnerTeam === 'B' ? ['first-hand'] : ['first-hand', 'first-win'])
  }
})

it('counts the hands, tricks and bids of practice, and leaves matches, wins and trophies alone', () => {
  const { show, winTrick } = openTable({ mode: 'quickplay', isPractice: true })
  show('DEAL_FIRST_4')
  for (let trick = 1; trick <= 7; trick++) winTrick('P1', trick)
  const scorecard = PHASE_SAMPLE_STATES.get('SCORECARD')?.scorecard ?? null
  show('SCORECARD', { scorecard: scorecard && { ...scorecard, bidderTeamPoints: 230, handWinnerTeam: 'A' } })
  show('MATCH_END')
  const nothing = { matchesPlayed: 0, matchesWon: 0, handsWon: 0 }
  expect(getCareerStats()).toMatchObject({ handsPlayed: 1, tricksWon: 7, perfectBids: 1, ...nothing })
  expect([unlocked(), reached(), listMatchHistory()]).toEqual([[], [], []])
})

it('records the end of a match once, from the side of the player, and nothing for a spectator', () => {
  const { show } = openTable()
  show('MATCH_END')
  openTable().show('MATCH_END')
  expect(listMatchHistory()).toMatchObject([{ id: 'm1', outcome: 'won', myLives: 10, opLives: 0, mode: 'private' }])
  expect(getCareerStats()).toMatchObject({ matchesPlayed: 1, matchesWon: 1 })

  const seats = PHASE_SAMPLE_STATES.get('MATCH_END')?.seats ?? []
  const watched = seats.map((seat) => ({ ...seat, isLocalPlayer: false }))
  openTable({ mode: 'private', matchId: 'm2' }).show('MATCH_END', { seats: watched })
  expect(getCareerStats().matchesPlayed).toBe(1)
})

it('makes a master of the tenth win', () => {
  localStorage.setItem('velmora304.achievements.matchWins.v1', '8')
  const win = (id: string) => recordMatchEnd('velmora304', { A: 0, B: 3 }, 'B', 'quickplay', id)
  win('a')
  win('a')
  expect(unlocked()).toEqual(['ach_first_win'])
  win('b')
  expect(unlocked()).toEqual(['ach_first_win', 'ach_match_master'])
})
