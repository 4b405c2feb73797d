import { describe, expect, it } from 'vitest'
import { type LocalMatchPlayers, localMatchState, localViewOptions } from '../match/localMatch'
import { runMatch } from '../match/runMatch'
import { cardId, TestTable } from '../match/testTable.fixture'
import { buildLocalTableHandlers } from './localTableHandlers'
import { buildTableViewFromLocalMatch } from './localTableView'
import { NOOP_TABLE_HANDLERS, type TableView } from './tableView'

const people: LocalMatchPlayers = { me: 'P1', seatNames: { P1: 'You', P2: ' pavi', P3: 'Quin' }, level: 4 }
const ALL_HUMANS = { P1: 'human', P2: 'human', P3: 'human', P4: 'human' } as const
const HANDS = {
  P1: '7♠ J♠ 9♠ A♥ K♥ Q♥ 10♥ 8♥',
  P2: 'J♦ 8♠ 9♦ K♦ J♣ 9♣ 7♣ Q♣',
  P3: 'A♦ 10♠ Q♦ 8♦ A♣ 10♣ K♣ 8♣',
  P4: '10♦ 7♦ A♠ K♠ Q♠ J♥ 9♥ 7♥',
}

function viewOf({ match, now }: Pick<TestTable, 'match' | 'now'>): TableView {
  return buildTableViewFromLocalMatch(localMatchState(match, people, now), localViewOptions(match, people, now))
}

const activeSeats = (view: TableView) => view.seats.filter((seat) => seat.isActive).map((seat) => seat.id)

describe('the table of a match on the device', () => {
  it('shows the human player at the bottom, and the first bidder as active from the first card', () => {
    const view = viewOf(new TestTable(HANDS))
    expect(view.seats[0]).toMatchObject({ position: 'bottom', name: 'You', initial: 'Y', playerLevel: 4, isBot: false })
    expect(view.seats[1]).toMatchObject({ position: 'right', initial: 'P', botTier: 'Pro', isBot: true })
    expect(view.seats[3]).toMatchObject({ name: 'P4', initial: '?', isDealer: true })
    expect(activeSeats(view)).toEqual(['P1'])
  })

  it('offers only bids that beat the highest one', () => {
    const table = new TestTable(HANDS, ALL_HUMANS).until('FIRST_ASK_OPEN')
    expect(viewOf(table)).toMatchObject({ bidUI: { isLocalActive: true, canPass: false }, phaseTimerSeconds: 15 })
    table.send({ kind: 'bid', seat: 'P1', value: 60 })
    table.send({ kind: 'bid', seat: 'P2', value: 90 })
    expect(viewOf(table).legalBidValues).toEqual([100])
    expect(viewOf(table).bidUI?.isLocalActive, 'P1 has bid already').toBe(false)
  })

  it('lets the player pick a trump card for a bid, and shows no bid panel once the bidding has closed', () => {
    const table = new TestTable(HANDS, ALL_HUMANS).until('FIRST_ASK_OPEN')
    table.send({ kind: 'bid', seat: 'P1', value: 100 })
    table.until('HIGH_ASK_INITIAL')
    table.send({ kind: 'pickBid', seat: 'P1', value: 120 })
    table.send({ kind: 'pickTrumpCard', seat: 'P1', cardId: cardId('J♠') })
    const picking = viewOf(table)
    expect(picking.trumpPickCandidates).toHaveLength(8)
    expect(picking.bidUI).toMatchObject({ selectedValue: 120, pickedTrump: { id: cardId('J♠') } })
    table.send({ kind: 'confirmPick', seat: 'P1' })
    table.send({ kind: 'pass', seat: 'P2' })
    const closedTrumpView = viewOf(table)
    expect(closedTrumpView).toMatchObject({ phase: 'HIGH_ASK_COUNTER', legalBidValues: [], bidUI: { canPass: false } })
    expect(activeSeats(closedTrumpView)).toEqual([])
  })

  it('marks the card of the player’s own bid until another player bids higher', () => {
    const table = new TestTable(HANDS, ALL_HUMANS).until('FIRST_ASK_OPEN')
    const markedIds = () => viewOf(table).hand.flatMap(({ id, lockedTrump }) => (lockedTrump ? [id] : []))
    expect(markedIds()).toEqual([])
    table.send({ kind: 'bid', seat: 'P1', value: 100, cardId: cardId('7♠') })
    table.until('HIGH_ASK_INITIAL')
    table.send({ kind: 'pickBid', seat: 'P1', value: 120 })
    table.send({ kind: 'pickTrumpCard', seat: 'P1', cardId: cardId('8♥') })
    expect(markedIds()).toEqual([cardId('7♠')])
    table.send({ kind: 'confirmPick', seat: 'P1' })
    expect(markedIds()).toEqual([cardId('8♥')])
    table.send({ kind: 'bid', seat: 'P2', value: 130 })
    expect(markedIds()).toEqual([])
  })

  it('says that a pass counts for the partner, unless each player decides on a call of 120', () => {
    const table = new TestTable(HANDS, ALL_HUMANS).until('HIGH_ASK_INITIAL')
    expect(viewOf(table).bidUI).toMatchObject({ canPass: true, passCountsForPartner: false })
    table.send({ kind: 'bid', seat: 'P2', value: 120 })
    expect(viewOf(table).bidUI).toMatchObject({ canPass: true, passCountsForPartner: true })
    table.send({ kind: 'pass', seat: 'P1' })
    expect(table.match.biddingClosed).toBe(true)
  })

  it('marks playable and locked cards, and does not reveal a hidden trump', () => {
    const table = new TestTable(HANDS, ALL_HUMANS).until('FIRST_ASK_OPEN')
    table.send({ kind: 'bid', seat: 'P1', value: 100, cardId: cardId('7♠') })
    const view = viewOf(table.until('PLAYING'))
    expect(view.hand.filter((card) => card.lockedTrump).map((card) => card.id)).toEqual([cardId('7♠')])
    expect(view.hand.filter((card) => card.legalToPlay).every((card) => card.suit === 'hearts')).toBe(true)
    expect(view.trump).toMatchObject({ owner: 'P1', card: null, suit: null, mode: 'CLOSED', revealed: false })
    expect(view.seats[0].trumpCloser).toEqual({ kind: 'hidden' })
    table.send({ kind: 'playCard', seat: 'P1', cardId: cardId('A♥') })
    expect(viewOf(table).hand.every((card) => card.legalToPlay === false)).toBe(true)
  })

  it('shows the owner of a hidden trump the face-down cards, and hides the requirements during the trump reveal', () => {
    const table = new TestTable(HANDS, ALL_HUMANS).until('FIRST_ASK_OPEN')
    table.send({ kind: 'bid', seat: 'P1', value: 100, cardId: cardId('7♠') })
    table.until('PLAYING')
    const trick = (cards: readonly string[]) => {
      for (const card of cards) table.send({ kind: 'playCard', seat: table.match.activePlayer, cardId: cardId(card) })
    }
    trick(['A♥', 'J♦', 'A♦', 'J♥'])
    expect(viewOf(table).privatePeeks).toBeUndefined()
    table.wait(600)
    const finishedTrickView = viewOf(table)
    expect(finishedTrickView.privatePeeks?.map((peek) => [peek.playerId, peek.card.id, peek.position])).toEqual([
      ['P2', cardId('J♦'), 'right'],
      ['P3', cardId('A♦'), 'top'],
    ])
    expect(finishedTrickView).toMatchObject({ trickWinner: { id: 'P4', trickNumber: 1 }, bidReq: { target: 200 } })
    expect(finishedTrickView.nonBidReq).toMatchObject({ target: 105, secured: 82, remaining: 23 })
    table.wait(3000)
    trick(['9♥', '8♥', '8♠', '10♠'])
    const ceremony = viewOf(table)
    expect(ceremony.revealCeremony).toMatchObject({ suit: 'spades', trumpOwner: 'P1', isFinalTrick: false })
    expect(ceremony).toMatchObject({ bidReq: null, trump: { revealed: true, card: { id: cardId('7♠') } } })
  })

  it('scores the last hand on a scorecard that ends the match', () => {
    const { match } = runMatch(3)
    const view = viewOf({ match, now: 0 })
    expect(view.phase).toBe('SCORECARD')
    const { winner: handWinnerTeam, endedEarly } = match.handResult ?? {}
    expect(view.scorecard).toMatchObject({ isMatchOver: true, handWinnerTeam, endedEarly })
    expect(Math.min(view.score.teamA.lifelines, view.score.teamB.lifelines)).toBe(0)
  })
})

describe('the handlers of a match on the device', () => {
  it('pass a bid value to the callback of the current bidding phase', () => {
    const receivedCalls: string[] = []
    const callbacks = {
      onPickFourCardBid: (value: number) => receivedCalls.push(`first ${value}`),
      onPickHighAsk: (value: number) => receivedCalls.push(`high ${value}`),
    }
    for (const phase of ['FIRST_OUTBID', 'HIGH_ASK_COUNTER', 'PLAYING'] as const) {
      buildLocalTableHandlers(callbacks, { phase, onExitToLobby: () => {} }).onSelectBidValue(130)
    }
    expect(receivedCalls).toEqual(['first 130', 'high 130'])
  })

  it('contain no `onTapSeat` if seats cannot be tapped', () => {
    expect(buildLocalTableHandlers({}, { phase: 'PLAYING', onExitToLobby: () => {} }).onTapSeat).toBeUndefined()
    expect(NOOP_TABLE_HANDLERS.onTapSeat).toBeUndefined()
  })
})
