/*
 * Checks the room table from the snapshots to the final view, mostly through `tableOf`, which
 * builds the view and then applies the overlay. The first suite plays whole simulated matches,
 * turns the match states into snapshots and compares the table with the rules of the match engine.
 * The later suites spread a few fields over the `LOBBY` snapshot to test phases, seats, scoring
 * and clocks one at a time.
 */
import { describe, expect, it } from 'vitest'
import { seatsYetToBid } from '../match/biddingRights'
import { ONLINE_MATCH_SETTINGS } from '../match/matchSettings'
import type { MatchState } from '../match/matchState'
import { legalCards } from '../match/play'
import { runMatch } from '../match/runMatch'
import { highestBid } from '../match/scoring'
import { SEATS, type SeatId } from '../rules/seats'
import { privateMatchState, publicMatchFields } from '../wire/matchSnapshots'
import type { RoomPrivateSnapshot, RoomPublicSnapshot } from '../wire/roomSnapshots'
import { roomPhaseTimer } from './roomPhaseTimer'
import { applyRoomTableOverlay } from './roomTableOverlay'
import { buildTableViewFromSnapshot, tablePhaseFromSnapshot } from './roomTableView'
import type { TableView } from './tableView'

const LOBBY: RoomPublicSnapshot = {
  roomId: 'ABC123',
  hostPlayerId: 'P1',
  phase: 'LOBBY',
  revision: 1,
  handNumber: 1,
  players: [],
}

/**
 * With the clock fixed at 0, a deadline in ms is also the time left, so the countdowns do not
 * depend on when the test runs.
 */
const NO_PICKS = { selectedBidValue: null, pendingTrumpCardId: null, revealCeremonyActive: false, nowMs: 0 }

function tableOf(
  snapshot: Partial<RoomPublicSnapshot>,
  mySeat: SeatId = 'P1',
  privateFields: Partial<RoomPrivateSnapshot> = {},
  picks: Partial<typeof NO_PICKS> = {},
): TableView {
  const publicSnapshot = { ...LOBBY, ...snapshot }
  // `privateFields` comes last, so a test can replace `selfPlayerId` and pass in the private state
  // of another seat.
  const privateSnapshot = { selfPlayerId: mySeat, hand: [], ...privateFields }
  const state = buildTableViewFromSnapshot({ publicSnapshot, privateSnapshot, mySeat })
  // Null means an unknown phase. Throwing here spares the tests a null check on every table.
  if (!state) throw new Error('no table')
  return applyRoomTableOverlay({ state, publicSnapshot, privateSnapshot, mySeat, ...NO_PICKS, ...picks })
}

/**
 * `publicMatchFields` returns JSON members without the outer braces, which are added here. Parsing
 * the text gives the table the same data that a client would read.
 */
const tableInMatch = (match: Readonly<MatchState>, seat: SeatId) =>
  tableOf(JSON.parse(`{${publicMatchFields(match)}}`), seat, privateMatchState(match, seat))

describe('a room table through whole matches', () => {
  it('offers every seat exactly the actions that the server accepts, and reveals no hidden card', () => {
    let lastCards = 0
    for (let seed = 1; seed <= 12; seed++) {
      runMatch(seed, undefined, ONLINE_MATCH_SETTINGS, ({ match }) => {
        const publicFields = publicMatchFields(match)
        // A card played face down stays secret until the trump is revealed, so it belongs to the
        // hidden cards together with the hands and the deck.
        const faceDown = match.trick.filter((play) => play.closed && !match.trump?.revealed).map((play) => play.card)
        const hiddenCards = [...SEATS.flatMap((seat) => match.hands[seat]), ...match.deck, ...faceDown]
        // The search runs over the serialised text, so a hidden card's id in any public field
        // makes the test fail.
        expect(hiddenCards.filter((card) => publicFields.includes(card.id))).toEqual([])

        const mayBid = seatsYetToBid(match)
        for (const seat of SEATS) {
          const table = tableInMatch(match, seat)
          expect(table.hand.length, 'cards in hand').toBe(match.hands[seat].length)
          // During the bidding there is no trump yet, but the highest bidder's offered card is
          // already locked. That bidder therefore counts as the owner.
          const trumpOwner = match.trump?.owner ?? highestBid(match)?.player
          if (seat !== trumpOwner) expect(table.hand.some((card) => card.lockedTrump)).toBe(false)
          expect(table.bidUI?.isLocalActive, `${seat} may bid in ${match.phase}`).toBe(mayBid.includes(seat))
          const onTurn = match.phase === 'PLAYING' && match.activePlayer === seat
          // A waiting seat expects an empty list, so the test also fails if the table offers a
          // card out of turn.
          const legalIds = onTurn ? legalCards(match, seat).map((card) => card.id) : []
          const playableIds = table.hand.filter((card) => card.legalToPlay).map((card) => card.id)
          // Both lists are sorted because the table keeps the hand in its own display order.
          expect(playableIds.toSorted(), `${seat} in trick ${match.completedTricks.length + 1}`).toEqual(
            legalIds.toSorted(),
          )
          if (onTurn && table.hand.length === 1 && table.hand[0].lockedTrump) lastCards++
        }
      })
    }
    // Makes sure that the matches reached this rare case at all; otherwise the comparison above
    // would pass without having tested it.
    expect(lastCards, 'times that only the locked trump card was left to play').toBeGreaterThan(0)
  })

  it('shows the same winner as the lifelines, although the page does not see every face-down card', () => {
    const winners: { told?: string; scored: string }[] = []
    runMatch(7, undefined, ONLINE_MATCH_SETTINGS, ({ match, effects }) => {
      const hand = effects.find((effect) => effect.kind === 'handScored')
      // If the table has no scorecard when a hand is scored, this is undefined and the lists below
      // differ.
      const displayedWinner = tableInMatch(match, 'P2').scorecard?.handWinnerTeam
      if (hand) winners.push({ told: displayedWinner, scored: hand.result.winner })
    })
    expect(winners.map(({ told }) => told)).toEqual(winners.map(({ scored }) => scored))
    // Without this check, two empty lists would count as equal.
    expect(winners.length).toBeGreaterThan(1)
  })
})

describe('the table of a snapshot', () => {
  // The call of 130 has no timing window, so its value decides: it is at least 120 and shows the
  // counter round. The two `CLOSED` rows differ only in TeamA's score, 0 or 1, which separates the
  // end of the match from an ordinary scorecard. 'D9' has no table phase of its own and falls back
  // to `INVALID_D1`.
  it.each([
    ['a lobby', {}, 'DEAL_FIRST_4'],
    ['bidding not open yet', { phase: 'FIRST_ASKING' }, 'DEAL_FIRST_4'],
    ['a call without a window', { phase: 'FIRST_ASKING_COMPLETE', currentBid: bid('P1', 130) }, 'HIGH_ASK_COUNTER'],
    ['a team without lifelines', { phase: 'CLOSED', matchScore: { TeamA: 0, TeamB: 6 } }, 'MATCH_END'],
    ['a scored hand', { phase: 'CLOSED', matchScore: { TeamA: 1, TeamB: 6 } }, 'SCORECARD'],
    ['one suit', { phase: 'INVALID_HAND', invalidHandInfo: { type: 'D2_ALL_ONE_SUIT' } }, 'INVALID_D2'],
    ['any other invalid hand', { phase: 'INVALID_HAND', invalidHandInfo: { type: 'D9' } }, 'INVALID_D1'],
  ] as const)('shows %s', (_what, snapshot, phase) => {
    expect(tablePhaseFromSnapshot({ ...LOBBY, ...snapshot })).toBe(phase)
  })

  it('is null for an unknown phase', () => {
    // `JSON.parse` returns `any`, which lets a phase that the type does not know reach the
    // function.
    const unknownPhaseTable: RoomPublicSnapshot = JSON.parse(JSON.stringify({ ...LOBBY, phase: 'BREAK' }))
    expect(
      buildTableViewFromSnapshot({ publicSnapshot: unknownPhaseTable, privateSnapshot: null, mySeat: 'P1' }),
    ).toBeNull()
  })

  it('puts the own seat at the bottom and the next one on the right', () => {
    // The list is in the order P1 to P4. Seen from P3, P1 is two turns ahead and sits at the top;
    // P2 is three turns ahead and sits on the left.
    expect(tableOf({}, 'P3').seats.map((seat) => seat.position)).toEqual(['top', 'left', 'bottom', 'right'])
  })

  it('ignores the private state of another seat', () => {
    const hand = [{ id: 'J-spades', rank: 'J', suit: 'spades' }] as const
    expect(tableOf({}, 'P1', { hand }).hand).toHaveLength(1)
    expect(tableOf({}, 'P1', { hand, selfPlayerId: 'P2' }).hand).toHaveLength(0)
  })

  it('takes the result from the server, or the visible points if the server sends none', () => {
    const bidOf60 = { phase: 'CLOSED', finalBidder: 'P2', finalBidValue: 60, finalBidTeam: 'TeamB' } as const
    const card = (playerId: SeatId, rank: 'J' | '9') => ({ playerId, card: { id: rank, rank, suit: 'clubs' as const } })
    const jackPlays = Array.from({ length: 6 }, () => card('P2', 'J'))
    const wonTrick = { winner: 'P2' as const, playedCards: jackPlays }
    // Six jacks at 30 points each make 180. That is above the target of 160, so the bidding team B
    // wins.
    expect(tableOf({ ...bidOf60, completedTricks: [wonTrick] }).scorecard).toMatchObject({
      bidderTeamPoints: 180,
      handWinnerTeam: 'B',
      bidderTeamTarget: 160,
      opponentDefeatThreshold: 145,
    })
    const closedTrick = { ...wonTrick, playedCards: jackPlays.map((played) => ({ ...played, closed: true })) }
    // The same cards played face down count 0 visible points, so the win goes to team A. The split
    // by visibility still lists all 180 as closed.
    expect(tableOf({ ...bidOf60, completedTricks: [closedTrick] }).scorecard).toMatchObject({
      bidderTeamPoints: 0,
      bidderTeamClosedPoints: 180,
      handWinnerTeam: 'A',
    })
    const handResult = { winnerTeam: 'TeamB', points: { TeamA: 0, TeamB: 180 }, endedEarly: true } as const
    // The trick is still face down, but the server's result now takes precedence over the visible
    // points and team B wins again.
    expect(tableOf({ ...bidOf60, completedTricks: [closedTrick], handResult }).scorecard).toMatchObject({
      handWinnerTeam: 'B',
      endedEarly: true,
    })
  })
})

/**
 * The declaration is hoisted, so the table of cases above can call it.
 */
function bid(playerId: SeatId, value: number) {
  return { playerId, value, teamId: playerId === 'P1' || playerId === 'P3' ? 'TeamA' : 'TeamB' } as const
}

describe('clocks', () => {
  it('limits a deadline that is too far away, and shows the countdown ring of the active seat', () => {
    const table = tableOf({
      phase: 'FIRST_ASKING_COMPLETE',
      dealer: 'P4',
      trumpOwner: 'P1',
      finalBidder: 'P1',
      openTrumpDecisionDeadlineMs: 20_000,
    })
    // The deadline together with a trump owner selects the decision phase. The 20 s are cut to the
    // full 13, which gives a ring of 13 / 13 = 1, and only P1, the final bidder, is active.
    expect(table).toMatchObject({ phase: 'OPEN_CLOSED_DECISION', phaseTimerSeconds: 13, phaseTimerTotal: 13 })
    expect(table.seats.map((seat) => seat.timerRemaining01)).toEqual([1, undefined, undefined, undefined])
  })

  // The kind of invalid hand sets the length of the timer. The deadline is passed on unchanged,
  // and no seat gets a ring.
  it.each([
    ['D2_ALL_ONE_SUIT', 15],
    ['D4_FOUR_JACKS', 10],
  ])('counts %s down from %i s', (type, totalSec) => {
    const snapshot = { ...LOBBY, phase: 'INVALID_HAND' as const, invalidHandDeadlineMs: 5, invalidHandInfo: { type } }
    expect(roomPhaseTimer(snapshot)).toEqual({ deadlineMs: 5, totalSec, ringScope: 'none' })
  })
})
