// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest'
import { runMatch } from '../../engine/match/runMatch'
import { buildMatchSummary } from './buildMatchSummary'
import { type HandLog, logHand, type MatchLog, readMatchLog, saveMatchLog } from './matchLog'

/**
 * Plays a whole match with the engine, so that the logs contain real hands that are the same for
 * the same seed. `reward.outcome` is "win" whichever team wins, so a test has to take the winner
 * from the lifelines.
 */
function storyOf(seed: number): MatchLog {
  const hands: HandLog[] = []
  const { match } = runMatch(seed, undefined, undefined, ({ match: finishedMatch, effects }) => {
    // A hand is logged at the step that scores it, because the match state has room for one hand
    // result. The expression is false at other steps and can be null from `logHand`; the next line
    // skips both.
    const hand = effects.some(({ kind }) => kind === 'handScored') && logHand(finishedMatch)
    if (hand) hands.push(hand)
  })
  return {
    matchId: `m${seed}`,
    mode: 'quick',
    seatNames: { P1: 'You', P2: 'Pavi', P3: 'Sabe', P4: 'Quin' },
    lifelines: match.lifelines,
    reward: { mode: 'quickplay', outcome: 'win', matchType: 'completed', handsPlayed: hands.length },
    userId: null,
    hands,
    durationMs: 780_000,
  }
}

it('all numbers of a summary are consistent', () => {
  // Several seeds give matches of different courses, and each log is saved and read back, so that
  // the storage schema is tested along with the summary.
  for (let seed = 1; seed <= 12; seed++) {
    const log = storyOf(seed)
    saveMatchLog(log)
    const { teams, winner, players, hands, mvp } = buildMatchSummary(null, readMatchLog())
    expect(hands).toHaveLength(log.reward.handsPlayed)
    // A match ends when a team has no lifelines left, so the score of the team that did not win
    // must be 0.
    expect(teams[winner === 'A' ? 'B' : 'A'].score).toBe(0)
    const points = (team: 'A' | 'B') =>
      hands.reduce((sum, hand) => sum + (team === 'A' ? hand.pointsA : hand.pointsB), 0)
    const ofSeats = (...seats: string[]) =>
      players.reduce((sum, player) => sum + (seats.includes(player.seat) ? player.points : 0), 0)
    // Compares two separately derived totals: the seats' points are added up from the cards in
    // their tricks, the teams' points come from the results of the hands.
    expect([ofSeats('P1', 'P3'), ofSeats('P2', 'P4')]).toEqual([points('A'), points('B')])
    // The MVP must belong to the winning pair, even if an opponent captured more points.
    expect(winner === 'A' ? ['P1', 'P3'] : ['P2', 'P4']).toContain(mvp?.seat)
  }
})

it('describes the result of every bid', () => {
  const [hand] = storyOf(1).hands
  // P2 belongs to team B, so the notes must use B's points: 240 reaches the target of 190, 184
  // does not. The remaining fields come from a real hand because the player statistics need them
  // too.
  const bid = { ...hand, bidder: 'P2', bid: 90, target: 190, trump: 'hearts', trumpMode: 'CLOSED' } as const
  const { hands } = buildMatchSummary(null, {
    ...storyOf(1),
    hands: [
      { ...bid, winner: 'B', points: { A: 64, B: 240 } },
      { ...bid, winner: 'A', points: { A: 120, B: 184 } },
    ],
  })
  expect(hands.map(({ bidText, note }) => [bidText, note])).toEqual([
    ['Pavi bid 90 · Trump ♥ closed', 'Made it · 240 captured'],
    ['Pavi bid 90 · Trump ♥ closed', 'Defeated · 184 of 190 needed'],
  ])
})

// Covers each losing team with a bid of its own that was defeated and with a bid that the other
// team made. The bid of P1 must be worded with "you" instead of a name.
it.each([
  {
    loser: 'A',
    bidder: 'P3',
    winner: 'B',
    line: 'You lost: your last lifelines went in hand 2, when Sabe’s 120 was defeated.',
  },
  { loser: 'A', bidder: 'P2', winner: 'B', line: 'You lost: your last lifelines went in hand 2, when Pavi made 120.' },
  { loser: 'B', bidder: 'P1', winner: 'A', line: 'You won: their last lifelines went in hand 2, when you made 120.' },
  {
    loser: 'B',
    bidder: 'P4',
    winner: 'A',
    line: 'You won: their last lifelines went in hand 2, when Quin’s 120 was defeated.',
  },
] as const)('begins with the result and its reason: $line', ({ loser, bidder, winner, line }) => {
  const log = storyOf(1)
  // Placed after a copy of the first hand, so that the deciding hand is number 2 in the expected
  // texts.
  const lastHand = { ...log.hands[0], bidder, bid: 120, winner }
  // The computed key comes last and replaces the 3 of the losing team with 0.
  const lifelines = { A: 3, B: 3, [loser]: 0 }
  const summary = buildMatchSummary(null, { ...log, lifelines, hands: [log.hands[0], lastHand] })
  expect([summary.heading, summary.line]).toEqual([loser === 'A' ? 'Defeat' : 'Victory', line])
})

it('shows the sample only if there is no match', () => {
  // This JSON is cut off. Reading it must give null rather than throw, so that the sample appears.
  sessionStorage.setItem('velmora304.matchStory.v1', '{"matchId":')
  expect(buildMatchSummary(null, readMatchLog()).isSample).toBe(true)
  const end = { outcome: 'loss', eligibleForRewards: true, teamAScore: 0, teamBScore: 4 } as const
  // With no log, the winner follows from the lifelines 0 and 4 in the envelope.
  const summary = buildMatchSummary({ ...end, matchModeKind: 'match', stagedAtMs: 1 }, null)
  expect(summary).toMatchObject({
    isSample: false,
    winner: 'B',
    teams: { A: { score: 0 }, B: { score: 4 } },
    hands: [],
  })
})

it('the summary also works without browser storage', () => {
  // With no session storage at all, the log must still be readable after it was saved.
  vi.stubGlobal('sessionStorage', undefined)
  const log = storyOf(3)
  saveMatchLog(log)
  expect(readMatchLog()).toEqual(log)
  vi.unstubAllGlobals()
})
