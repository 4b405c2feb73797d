/*
 * Checks what the local player gets to see of a match: when bids are offered, which cards can be
 * picked as trump, and that face-down cards and a hidden trump stay hidden. The first two tests
 * replay a few actions on one fixed starting match, while the last inspects the view of each state
 * that a full run reports.
 */
import { expect, it } from 'vitest'
import { applyKestaniAction, createKestaniMatch, type KestaniAction } from '../match/match'
import type { KestaniMatchState } from '../match/matchState'
import { runKestaniMatch } from '../players/runMatch'
import { SEATS } from '../rules/seats'
import { buildKestaniTableView, CLOSED_CARD_PLACEHOLDER } from './tableView'

const NO_SELECTION = { selectedBidValue: null, phaseTimerSeconds: null, phaseTimerTotal: null }
const view = (state: KestaniMatchState) => buildKestaniTableView(state, NO_SELECTION)

const start = createKestaniMatch({
  players: SEATS.map((seat) => ({ seat, displayName: seat, isBot: seat !== 'P1' })),
  matchSeed: 29,
})
/**
 * Each action is applied to the result of the one before, beginning with the shared start state.
 */
const after = (...actions: KestaniAction[]) => actions.reduce(applyKestaniAction, start)
const pass = (bidder: (typeof SEATS)[number]) => ({ type: 'PASS_BID', bidder }) as const

it('offers bids only to the first bidder', () => {
  expect(view(start)).toMatchObject({
    phase: 'FIRST_ASK_OPEN',
    legalBidValues: [16, 17, 18, 19],
    bidUI: { isLocalActive: true, canPass: false },
  })
  const viewOfOtherTurn = view(after(pass('P1')))
  // `FIRST_OUTBID` is derived from a current bid, so this also pins that the opener's pass leaves
  // a bid standing.
  expect(viewOfOtherTurn).toMatchObject({ phase: 'FIRST_OUTBID', legalBidValues: [] })
  expect(viewOfOtherTurn.bidUI).toBeUndefined()
})

it('offers the whole hand as trump cards, and marks the selected one', () => {
  const choosing = after(...SEATS.map(pass))
  const viewWithPickedCard = buildKestaniTableView(choosing, { ...NO_SELECTION, selectedTrumpCardId: 'diamonds-9' })
  expect([viewWithPickedCard.phase, viewWithPickedCard.trumpPickCandidates.length]).toEqual(['OPEN_CLOSED_DECISION', 4])
  expect(viewWithPickedCard.hand.filter((card) => card.lockedTrump).map(({ id }) => id)).toEqual(['diamonds-9'])
})

it('never reveals hidden cards during a whole match', () => {
  // Counts how often each case came up, so that the checks inside the conditions can't pass merely
  // because they were never reached.
  const counts = { closed: 0, opened: 0, hands: 0 }
  for (const seed of [1, 2, 3]) {
    runKestaniMatch(seed, (state) => {
      const { trump, trick, hand, score, scorecard, seats } = view(state)
      const isHidden = state.trump !== null && !state.trump.revealed
      if (isHidden) expect([trump?.card, trump?.suit]).toEqual([null, null])
      // A card that can't be played carries null, not false.
      expect(hand.some((card) => card.legalToPlay === false)).toBe(false)
      expect(seats.filter((seat) => seat.trumpCloser).length).toBe(state.trump ? 1 : 0)
      for (const { card, visibility } of trick) {
        expect(card === CLOSED_CARD_PLACEHOLDER).toBe(visibility === 'CLOSED_UNREVEALED')
        if (visibility === 'CLOSED_UNREVEALED') counts.closed++
        if (visibility === 'CLOSED_REVEALED') counts.opened++
      }
      if (!scorecard) return
      counts.hands++
      // Each suit holds 3 + 2 + 1 + 1 = 7 card points, so four suits give 28; the scorecard's
      // totals add up to one more.
      expect(score.teamA.handPoints + score.teamB.handPoints).toBe(28)
      expect(scorecard.bidderTeamPoints + scorecard.opponentTeamPoints).toBe(29)
      // With 29 points shared out, a sum of 30 lets exactly one side reach its number: for 17 and
      // 13, a split of 17–12 favours the bidder and 16–13 the opponents.
      expect(scorecard.bidderTeamTarget + scorecard.opponentDefeatThreshold).toBe(30)
    })
  }
  expect(Math.min(counts.closed, counts.opened, counts.hands)).toBeGreaterThan(20)
})
