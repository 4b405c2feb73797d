// @vitest-environment happy-dom
import { cleanup, render, screen } from '@testing-library/react'
import { afterEach, expect, it } from 'vitest'
import { buildRoomScorecard } from '../../engine/view/roomScorecard'
import { NOOP_TABLE_HANDLERS, type TableScorecard } from '../../engine/view/tableView'
import { VELMORA304_TABLE_PROFILE } from '../profile/tableRuleProfile'
import { MatchEndOverlay } from './MatchEndOverlay'
import { Scorecard } from './Scorecard'
import { scorecardTexts, trumpText } from './scorecardTexts'

// Unmounts what a case has rendered. Without it the next case would find two overlays, and
// `getByTestId` and `getByRole` throw on more than one match.
afterEach(cleanup)

/**
 * Builds a finished hand. The texts depend on the bidder, the bid value and the winning team, so
 * the points and targets can stay 0. `tricksLeft` is left out, because with it `scorecardTexts`
 * would describe a hand still in play.
 */
const hand = (bidder: TableScorecard['bidder'], bidValue: number, handWinnerTeam: 'A' | 'B'): TableScorecard => ({
  bidder,
  bidValue,
  handWinnerTeam,
  trumpCard: { id: 'S-J', rank: 'J', suit: 'spades' },
  bidderTeamPoints: 0,
  opponentTeamPoints: 0,
  bidderTeamTarget: 0,
  opponentDefeatThreshold: 0,
  countdownSeconds: 0,
  isMatchOver: false,
})

// For a spectator (`null`) the tone follows the bid and not the winner: Team B wins in both of the
// last rows, but only the made bid is a success. The loss depends on the outcome as well: a bid of
// 100 costs the opponents 2 lifelines if it is made, and the bidding team 3 if it is defeated.
it.each([
  ['A', hand('P2', 80, 'A'), 'YOU WIN THIS HAND', 'success', 'Bid defeated', 'Opponents −2 lifelines'],
  ['A', hand('P1', 120, 'A'), 'YOU WIN THIS HAND', 'success', 'Bid made successfully', 'Opponents −3 lifelines'],
  ['B', hand('P1', 100, 'A'), 'OPPONENTS WIN THIS HAND', 'failure', 'Bid made successfully', 'Your team −2 lifelines'],
  [null, hand('P2', 90, 'B'), 'Team B wins this hand', 'success', 'Bid made successfully', 'Team A −1 lifeline'],
  [null, hand('P1', 100, 'B'), 'Team B wins this hand', 'failure', 'Bid defeated', 'Team A −3 lifelines'],
] as const)('tells team %s how the hand went', (team, sc, headline, tone, bidMade, loss) => {
  expect(scorecardTexts(sc, team, VELMORA304_TABLE_PROFILE)).toEqual({ headline, tone, bidMade, loss })
})

// In the second row the suit is in the table's data but not revealed, so the text must not give it
// away.
it.each([
  ['a closed trump', {}],
  ['a closed trump', { trumpSuit: 'clubs' }],
  ['♣', { trumpSuit: 'clubs', trumpRevealed: true }],
] as const)('names %s after a hand of friends: never a card that nobody chose', (text, trump) => {
  const bid = { finalBidder: 'P1', finalBidValue: 60, finalBidTeam: 'TeamA' } as const
  const table = { roomId: 'ABC123', hostPlayerId: 'P1', phase: 'CLOSED', revision: 1, handNumber: 1 } as const
  const sc = buildRoomScorecard({ ...table, players: [], ...bid, ...trump }, 170, 134)
  // If no scorecard is built, the empty result itself reaches `toBe` and fails the case.
  expect(sc && trumpText(sc)).toBe(text)
  expect(trumpText(hand('P1', 60, 'A'))).toBe('♠ J')
})

const lives = (lifelines: number) => ({ handPoints: 0, matchPoints: lifelines, lifelines })

// Team B has won the last hand in every row. The third row still goes to Team A, because Team B is
// at 0 lifelines. In the second row nobody is at 0, and the winner of the hand wins the match.
it.each([
  [0, 4, 'A', 'defeat', 'Their Team wins', 'Your Team reached 0 lifelines.'],
  [3, 3, null, 'victory', 'Team B wins', 'Team B closes the match.'],
  [3, 0, 'A', 'victory', 'Your Team wins', 'Their Team reached 0 lifelines.'],
] as const)('ends a match at %i to %i for team %s in %s', (a, b, localTeam, tone, title, line) => {
  const score = { teamA: lives(a), teamB: lives(b) }
  const scorecard = hand('P1', 100, 'B')
  render(<MatchEndOverlay score={score} localTeam={localTeam} scorecard={scorecard} on={NOOP_TABLE_HANDLERS} />)
  expect(screen.getByTestId('match-end-overlay').dataset.cinematicTone).toBe(tone)
  expect(screen.getByRole('heading').textContent).toBe(title)
  expect(screen.getByText(line)).toBeTruthy()
})

it('explains only the first hand that ends with cards left, also to screen readers', () => {
  const score = { teamA: lives(10), teamB: lives(8) }
  const played = hand('P1', 60, 'A')
  const decidedEarly = { ...played, endedEarly: true }
  // The order matters: the normal hand must not use up the explanation, and the second early end
  // must find it used. `cleanup` makes each hand a new mount, because `useEarlyEndNote` decides
  // only on mounting.
  const notes = [played, decidedEarly, decidedEarly].map((scorecard) => {
    render(<Scorecard sc={scorecard} score={score} localTeam="A" on={NOOP_TABLE_HANDLERS} />)
    const isShown = screen.queryByTestId('scorecard-early-end') !== null
    const isRead = screen.queryByRole('dialog', { name: /ended early/i }) !== null
    cleanup()
    return { isShown, isRead }
  })
  const [hidden, shown] = [false, true].map((isVisible) => ({ isShown: isVisible, isRead: isVisible }))
  expect(notes).toEqual([hidden, shown, hidden])
})
