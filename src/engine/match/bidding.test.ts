import { describe, expect, it } from 'vitest'
import { ROOM_MATCH } from './matchSettings'
import { cardId, TestTable } from './testTable'

/** Nobody is tempted by these: the jacks are spread and no suit is long. */
const EVEN = {
  P1: 'JS 7H QD KC 9H 8C 10D 7S',
  P2: 'JH 8S KD 7C 9S QC AD 10H',
  P3: 'JD QS AH 8H 9C KS 7D 10C',
  P4: 'JC AS KH 8D 9D 10S QH AC',
}
/** 74 points and strength 94: a call of 120. */
const CALLER = 'JS 9S AS 10S KS 7H 8H 7D'

const everybody = { P1: 'person', P2: 'person', P3: 'person', P4: 'person' } as const

describe('the first bidding phase', () => {
  it('waits 15 s for the first asker, who cannot pass, and then opens at 60', () => {
    const table = new TestTable(EVEN).until('FIRST_ASK_OPEN')
    expect(table.send({ kind: 'pass', seat: 'P1' })).toBe('mustOpen')
    expect(table.send({ kind: 'bid', seat: 'P2', value: 70 })).toBe('notYourTurn')
    table.wait(14_999)
    expect(table.match.phase).toBe('FIRST_ASK_OPEN')
    table.wait(1)
    expect(table.match).toMatchObject({ phase: 'FIRST_OUTBID', firstBid: { value: 60, player: 'P1' } })
  })

  it.each([
    ['a bid of 110', 'P2', 110, 'notABid'],
    ['no more than the standing bid', 'P2', 70, 'bidTooLow'],
    ['a bid over the partner', 'P3', 80, 'ownTeamHoldsBid'],
    ['a card of another hand', 'P2', 80, 'notYourCard'],
  ] as const)('refuses %s', (_what, seat, value, refusal) => {
    const table = new TestTable(EVEN, everybody).until('FIRST_ASK_OPEN')
    table.send({ kind: 'bid', seat: 'P1', value: 70 })
    const before = table.match
    expect(table.send({ kind: 'bid', seat, value, cardId: cardId('JS') })).toBe(refusal)
    expect(table.match).toBe(before)
  })

  it('ends 700 ms after a bid of 100, without an outbid window', () => {
    const table = new TestTable(EVEN).until('FIRST_ASK_OPEN')
    table.send({ kind: 'bid', seat: 'P1', value: 100 })
    table.wait(699)
    expect(table.match.phase).toBe('FIRST_OUTBID')
    expect(table.wait(1).match.phase).toBe('DEAL_REMAINING_4')
  })

  it('hears one pass on the device, but every seat in a room', () => {
    const standing = (settings?: typeof ROOM_MATCH) => {
      const table = new TestTable(EVEN, everybody, settings).until('FIRST_ASK_OPEN')
      table.send({ kind: 'bid', seat: 'P1', value: 60 })
      table.send({ kind: 'pass', seat: 'P2' })
      return table
    }
    expect(standing().match.phase).toBe('DEAL_REMAINING_4')
    const room = standing(ROOM_MATCH)
    expect(room.match.phase).toBe('FIRST_OUTBID')
    expect(room.send({ kind: 'bid', seat: 'P2', value: 70 })).toBe('hasSpoken')
    room.send({ kind: 'pass', seat: 'P4' })
    expect(room.match.phase).toBe('DEAL_REMAINING_4')
  })

  it('goes on when the pick that is left at the end of the window no longer counts', () => {
    const table = new TestTable(EVEN, everybody).until('FIRST_ASK_OPEN')
    table.send({ kind: 'bid', seat: 'P1', value: 80 })
    table.send({ kind: 'pickBid', seat: 'P2', value: 70 })
    expect(table.wait(15_000).match).toMatchObject({ phase: 'DEAL_REMAINING_4', firstBid: { value: 80 } })
  })

  it('places the pick that is left at the end of the window, with a trump card if none was marked', () => {
    const table = new TestTable(EVEN).until('FIRST_ASK_OPEN')
    table.send({ kind: 'pickBid', seat: 'P1', value: 90 })
    expect(table.wait(15_000).match.firstBid).toMatchObject({ value: 90, player: 'P1' })
  })
})

describe('the high ask', () => {
  it('opens when the notice of the first phase has ended, and leaves the first bid when nobody calls', () => {
    const table = new TestTable(EVEN, everybody).until('FIRST_ASK_OPEN')
    table.send({ kind: 'bid', seat: 'P1', value: 100, cardId: cardId('JS') })
    table.wait(700 + 2999)
    expect(table.match.phase).toBe('DEAL_REMAINING_4')
    expect(table.wait(1).match.phase).toBe('HIGH_ASK_INITIAL')
    table.wait(20_000)
    expect(table.match).toMatchObject({ biddingClosed: true, trump: { owner: 'P1', mode: 'CLOSED', revealed: false } })
    expect(table.wait(1900).match).toMatchObject({ phase: 'PLAYING', activePlayer: 'P1' })
  })

  it('forgets the pick of a player who passes', () => {
    const table = new TestTable(EVEN).until('HIGH_ASK_INITIAL')
    table.send({ kind: 'pickBid', seat: 'P1', value: 120 })
    table.send({ kind: 'pickTrumpCard', seat: 'P1', cardId: cardId('JS') })
    table.send({ kind: 'pass', seat: 'P1' })
    table.wait(2400)
    expect(table.match).toMatchObject({ highBid: null, biddingClosed: true })
  })

  it('hears a computer player out that is about to call, however early the player passes', () => {
    const hands = { P1: 'JH QD 9C 8C QH KD 10C QS', P2: 'AH JD 8S 7C KH 10D KC 9H', P3: CALLER }
    const table = new TestTable(hands).until('HIGH_ASK_INITIAL')
    table.send({ kind: 'pass', seat: 'P1' })
    expect(table.wait(3999).match.phase).toBe('HIGH_ASK_INITIAL')
    expect(table.wait(1).match.highBid).toMatchObject({ value: 120, player: 'P3' })
  })

  it('lets the first asker alone choose an open trump, after a call', () => {
    const table = new TestTable(EVEN, everybody).until('HIGH_ASK_INITIAL')
    table.send({ kind: 'bid', seat: 'P1', value: 130, cardId: cardId('JS') })
    expect(table.send({ kind: 'bid', seat: 'P4', value: 130 })).toBe('bidTooLow')
    table.send({ kind: 'pass', seat: 'P4' })
    expect(table.send({ kind: 'bid', seat: 'P2', value: 140 })).toBe('movedOn')
    expect(table.wait(3000 + 1900).match.phase).toBe('OPEN_CLOSED_DECISION')
    expect(table.send({ kind: 'chooseTrumpMode', seat: 'P2', mode: 'OPEN' })).toBe('notYourTurn')
    table.send({ kind: 'chooseTrumpMode', seat: 'P1', mode: 'OPEN' })
    expect(table.match).toMatchObject({ phase: 'PLAYING', trump: { mode: 'OPEN', revealed: true } })
  })

  it('deals again when the opponents hold no card of a called trump', () => {
    const spades = { P1: 'JS 9S AS 10S QH KD 8C 7H', P3: 'KS QS 8S 7S JH JD AC 9H' }
    const table = new TestTable(spades, everybody).until('HIGH_ASK_INITIAL')
    table.send({ kind: 'bid', seat: 'P1', value: 150, cardId: cardId('10S') })
    table.wait(700)
    expect(table.match.phase).toBe('INVALID_D3')
  })
})

describe('invalid hands', () => {
  it.each([
    ['INVALID_D1', { P1: '7S 8S QH KC' }],
    ['INVALID_D4', { P1: '7S 8S QH KC', P3: 'JS JH JD JC' }],
    ['INVALID_D2', { P1: 'JS', P2: 'JH 9H AH 10H KH QH 8H 7H' }],
    ['INVALID_D5', { P1: 'JS', P2: '7S 8S QH KC 7D 8D 7C 8C' }],
  ] as const)('show %s for 7 s and then the same dealer deals again', (phase, hands) => {
    const table = new TestTable(hands).until(phase)
    expect(table.wait(6999).match.phase).toBe(phase)
    expect(table.wait(1).match).toMatchObject({ phase: 'DEAL_FIRST_4', dealer: 'P4', handNumber: 1, firstBid: null })
  })
})
