// @vitest-environment happy-dom
import { beforeEach, expect, it } from 'vitest'
import { getUnlockedAchievementIds } from '../../accounts/career/achievements'
import { getCareerStats } from '../../accounts/career/careerStats'
import { listMatchHistory } from '../../accounts/career/matchHistory'
import { earnedTrophies } from '../../accounts/profile/profileTrophies'
import type { SeatId } from '../../engine/rules/seats'
import type { TABLE_PHASE, TableView } from '../../engine/view/tableView'
import { PHASE_SAMPLE_STATES } from '../samples/phaseSamples'
import { recordMatchEnd } from './recordMatchEnd'
import { createTableRecorder, type MatchRecord } from './tableRecorder'

// Career stats, achievements, match history and the win count live in storage, so without this
// reset the counts of one test would carry over into the next.
beforeEach(() => localStorage.clear())

const unlockedIds = () => [...getUnlockedAchievementIds()]
const reachedTrophies = () => earnedTrophies(getCareerStats(), unlockedIds())

/**
 * Returns functions that pass sample views to a recorder. Each view is passed twice, because a table also renders
 * without a change.
 */
function openTable(match: MatchRecord = { mode: 'private', matchId: 'm1' }) {
  // Each call makes a recorder with no memory of earlier phases or tricks, like a page that is
  // loaded again, while the stored career stays. The tests that open a second table rely on this.
  const record = createTableRecorder('velmora304')
  const show = (phase: TABLE_PHASE, changes: Partial<TableView> = {}) => {
    const sample = PHASE_SAMPLE_STATES.get(phase)
    if (!sample) throw new Error(phase)
    // The changes replace whole fields of the shared sample, so a changed `scorecard` must be
    // given complete.
    for (let i = 0; i < 2; i++) record({ ...sample, ...changes }, match)
  }
  // `PLAYING` marks the hand as open and records no trick, because its sample has no trick winner.
  const winTrick = (id: SeatId, trickNumber: number, changes: Partial<TableView> = {}) => {
    show('PLAYING')
    show('TRICK_PAUSE', { trickWinner: { id, trickNumber }, ...changes })
  }
  return { show, winTrick }
}

// Only P1 is the local player, so each hand adds one won trick, number 3, and the trick of P4 adds
// none. The sample trick holds the hearts J, K, A and 9, so without a Queen `royalMatches` stays
// 0.
it('counts every hand and trick once, also when two hands in a row have the same trick', () => {
  const { show, winTrick } = openTable()
  for (let hand = 0; hand < 2; hand++) {
    show('DEAL_FIRST_4')
    winTrick('P4', 1)
    winTrick('P1', 3)
    expect(getCareerStats().handsPlayed, 'before it is over').toBe(hand)
    show('SCORECARD')
  }
  expect(getCareerStats()).toMatchObject({ handsPlayed: 2, tricksWon: 2, royalMatches: 0 })
  expect(unlockedIds()).toEqual(['ach_first_hand'])
})

it('a run of seven tricks must be within one hand', () => {
  const { show, winTrick } = openTable()
  show('DEAL_FIRST_4')
  // Tricks 3 to 8 are a run of six, and six more follow after the new deal. Nothing unlocks,
  // because `DEAL_FIRST_4` sets the run back to zero. P3 is the partner of P1, so a run by the
  // partner's seat counts too.
  for (let trick = 3; trick <= 8; trick++) winTrick('P3', trick)
  show('DEAL_FIRST_4')
  for (let trick = 1; trick <= 6; trick++) winTrick('P3', trick)
  expect(unlockedIds()).not.toContain('ach_trick_streak_7')
  winTrick('P3', 7)
  expect(unlockedIds()).toContain('ach_trick_streak_7')
})

it('a royal match requires the Jack and the Queen face up', () => {
  const { winTrick } = openTable()
  const [jack, king, ace, nine] = PHASE_SAMPLE_STATES.get('TRICK_PAUSE')?.trick ?? []
  // The copy keeps the suit of the King, because the Jack and the Queen must be of one suit.
  const queen = { ...king, card: { ...king.card, id: 'H-Q', rank: 'Q' as const } }
  winTrick('P3', 1, { trick: [{ ...jack, visibility: 'CLOSED_UNREVEALED' }, queen, ace, nine] })
  expect(getCareerStats().royalMatches).toBe(0)
  winTrick('P3', 2, { trick: [jack, queen, ace, nine] })
  expect(getCareerStats().royalMatches).toBe(1)
})

it('achievements of the other team do not count for the player', () => {
  const { show, winTrick } = openTable()
  const [jack, king, ace, nine] = PHASE_SAMPLE_STATES.get('TRICK_PAUSE')?.trick ?? []
  const queen = { ...king, card: { ...king.card, id: 'H-Q', rank: 'Q' as const } }
  show('DEAL_FIRST_4')
  // P2 plays for team B. Eight tricks in a row are more than the seven needed, and each shows the
  // pair, so only the team check keeps both achievements locked.
  for (let trick = 1; trick <= 8; trick++) winTrick('P2', trick, { trick: [jack, queen, ace, nine] })
  const scorecard = PHASE_SAMPLE_STATES.get('SCORECARD')?.scorecard ?? null
  // 230 is exactly the sample's target, so this is a perfect bid, but one of team B.
  // `ach_first_hand` is still unlocked, as it needs no win.
  show('SCORECARD', { scorecard: scorecard && { ...scorecard, bidder: 'P2', bidderTeamPoints: 230 } })
  expect(getCareerStats()).toMatchObject({ royalMatches: 0, perfectBids: 0 })
  expect(unlockedIds()).toEqual(['ach_first_hand'])
})

it('a perfect bid takes exactly the points it needs', () => {
  const { show } = openTable()
  // `PLAYING` opens a new hand each time. Without it, the next `SCORECARD` would not count as the
  // end of a hand.
  const play = (changes?: Partial<TableView>) => {
    show('PLAYING')
    show('SCORECARD', changes)
  }
  const scorecard = PHASE_SAMPLE_STATES.get('SCORECARD')?.scorecard ?? null
  play()
  // The sample has a bid value of 130 and a target of 230. Neither its own 168 points nor 130
  // match the target, which shows that the bid value is not what is compared.
  play({ scorecard: scorecard && { ...scorecard, bidderTeamPoints: 130 } })
  expect(getCareerStats().perfectBids).toBe(0)
  play({ scorecard: scorecard && { ...scorecard, bidderTeamPoints: 230 } })
  expect(getCareerStats().perfectBids).toBe(1)
})

it('a goal is reached at the end of a hand, and not again when a table opens on its result', () => {
  for (let visit = 0; visit < 20; visit++) openTable().show('DEAL_FIRST_4')
  // This recorder has seen no open hand, so the scorecard counts nothing.
  openTable().show('SCORECARD')
  expect([getCareerStats().handsPlayed, unlockedIds(), reachedTrophies()]).toEqual([0, [], []])
  const { show } = openTable()
  const scorecard = PHASE_SAMPLE_STATES.get('SCORECARD')?.scorecard ?? null
  for (const handWinnerTeam of ['B', 'A'] as const) {
    show('DEAL_FIRST_4')
    show('PLAYING')
    show('SCORECARD', { scorecard: scorecard && { ...scorecard, handWinnerTeam } })
    expect(reachedTrophies()).toEqual(handWinnerTeam === 'B' ? ['first-hand'] : ['first-hand', 'first-win'])
  }
})

it('practice counts for hands, tricks and bids, but not for matches, wins and trophies', () => {
  const { show, winTrick } = openTable({ mode: 'quickplay', isPractice: true })
  show('DEAL_FIRST_4')
  for (let trick = 1; trick <= 7; trick++) winTrick('P1', trick)
  const scorecard = PHASE_SAMPLE_STATES.get('SCORECARD')?.scorecard ?? null
  show('SCORECARD', { scorecard: scorecard && { ...scorecard, bidderTeamPoints: 230, handWinnerTeam: 'A' } })
  // The scorecard has already closed the hand, so `handsPlayed` stays 1 here.
  show('MATCH_END')
  const nothing = { matchesPlayed: 0, matchesWon: 0, handsWon: 0 }
  expect(getCareerStats()).toMatchObject({ handsPlayed: 1, tricksWon: 7, perfectBids: 1, ...nothing })
  expect([unlockedIds(), reachedTrophies(), listMatchHistory()]).toEqual([[], [], []])
})

it('the end of a match is recorded once, from the player’s side, and never for a spectator', () => {
  const { show } = openTable()
  show('MATCH_END')
  // For the new recorder this is a new phase, so it tries to record the match again. The id `m1`
  // in the stored history stops it.
  openTable().show('MATCH_END')
  expect(listMatchHistory()).toMatchObject([{ id: 'm1', outcome: 'won', myLives: 10, opLives: 0, mode: 'private' }])
  expect(getCareerStats()).toMatchObject({ matchesPlayed: 1, matchesWon: 1 })

  const seats = PHASE_SAMPLE_STATES.get('MATCH_END')?.seats ?? []
  const seatsOfSpectator = seats.map((seat) => ({ ...seat, isLocalPlayer: false }))
  // The new id `m2` makes sure that the missing local player, not a known id, prevents the count.
  openTable({ mode: 'private', matchId: 'm2' }).show('MATCH_END', { seats: seatsOfSpectator })
  expect(getCareerStats().matchesPlayed).toBe(1)
})

it('the tenth win unlocks the trophy for masters', () => {
  // From 8, the first win makes 9, the repeated id `a` is ignored, and `b` makes 10.
  localStorage.setItem('velmora304.achievements.matchWins.v1', '8')
  const win = (id: string) => recordMatchEnd('velmora304', { A: 0, B: 3 }, 'B', 'quickplay', id)
  win('a')
  win('a')
  expect(unlockedIds()).toEqual(['ach_first_win'])
  win('b')
  expect(unlockedIds()).toEqual(['ach_first_win', 'ach_match_master'])
})
