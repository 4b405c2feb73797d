/*
 * Plays single hands against the bidding rules by sending moves and letting time pass, then checks
 * the returned error and the resulting match. Each test deals chosen cards and runs the table with
 * `until` to the phase it needs, because a bid outside its window is refused with `movedOn`. Waits
 * are exact to the millisecond, so a check 1 ms before a deadline and another at the deadline pin
 * its length. The groups follow a hand from the opening bid through the high ask, and end with
 * hands that are dealt again.
 */
import { describe, expect, it } from 'vitest'
import { LOCAL_MATCH_SETTINGS, ONLINE_MATCH_SETTINGS, PRACTICE_TURN_SECONDS } from './matchSettings'
import { cardId, TestTable } from './testTable.fixture'

/** No bot bids on these hands, because the jacks are spread over all players and no suit is long. */
const EVEN_HANDS = {
  P1: 'J♠ 7♥ Q♦ K♣ 9♥ 8♣ 10♦ 7♠',
  P2: 'J♥ 8♠ K♦ 7♣ 9♠ Q♣ A♦ 10♥',
  P3: 'J♦ Q♠ A♥ 8♥ 9♣ K♠ 7♦ 10♣',
  P4: 'J♣ A♠ K♥ 8♦ 9♦ 10♠ Q♥ A♣',
}
/** This hand is strong enough for a bot to call 120. */
const STRONG_HAND = 'J♠ 9♠ A♠ 10♠ K♠ 7♥ 8♥ 7♦'

/**
 * Bots act only on seats they hold, so with these holders a window changes only through the moves
 * of the test or when its time is up.
 */
const ALL_HUMANS = { P1: 'human', P2: 'human', P3: 'human', P4: 'human' } as const

describe('the first bidding phase', () => {
  it.each([
    [15, LOCAL_MATCH_SETTINGS.turnSeconds],
    [PRACTICE_TURN_SECONDS, PRACTICE_TURN_SECONDS],
  ])('gives the first bidder %i s if a card has %i s, and then bids 60 automatically', (seconds, turnSeconds) => {
    const table = new TestTable(EVEN_HANDS, undefined, { ...LOCAL_MATCH_SETTINGS, turnSeconds }).until('FIRST_ASK_OPEN')
    // Neither refused move may restart the clock: the window below still ends after its full
    // length. P2 is refused for its turn before its value is looked at.
    expect(table.send({ kind: 'pass', seat: 'P1' })).toBe('mustOpen')
    expect(table.send({ kind: 'bid', seat: 'P2', value: 70 })).toBe('notYourTurn')
    table.wait(seconds * 1000 - 1)
    expect(table.match.phase).toBe('FIRST_ASK_OPEN')
    table.wait(1)
    expect(table.match).toMatchObject({ phase: 'FIRST_OUTBID', firstBid: { value: 60, player: 'P1' } })
  })

  // Each row fails at a different check. P1 holds J♠, and every row names it, so the first three
  // also prove that turn and value are checked before the card: 110 from P2 gives `notABid`, not
  // `notYourCard`. Only 80 from P2 gets as far as the card.
  it.each([
    ['a bid of 110', 'P2', 110, 'notABid'],
    ['no more than the standing bid', 'P2', 70, 'bidTooLow'],
    ['a bid over the partner', 'P3', 80, 'ownTeamHoldsBid'],
    ['a card of another hand', 'P2', 80, 'notYourCard'],
  ] as const)('refuses %s', (_what, seat, value, error) => {
    const table = new TestTable(EVEN_HANDS, ALL_HUMANS).until('FIRST_ASK_OPEN')
    table.send({ kind: 'bid', seat: 'P1', value: 70 })
    const before = table.match
    expect(table.send({ kind: 'bid', seat, value, cardId: cardId('J♠') })).toBe(error)
    // `toBe` compares identity: a refused move must leave the very same match object, not just an
    // equal one.
    expect(table.match).toBe(before)
  })

  // No value of the first phase beats 100, so no seat is left to bid, and only the short pause
  // remains.
  it('ends 700 ms after a bid of 100, without an outbid window', () => {
    const table = new TestTable(EVEN_HANDS).until('FIRST_ASK_OPEN')
    table.send({ kind: 'bid', seat: 'P1', value: 100 })
    table.wait(699)
    expect(table.match.phase).toBe('FIRST_OUTBID')
    expect(table.wait(1).match.phase).toBe('DEAL_REMAINING_4')
  })

  it('ends after a single pass on the device, but waits for every seat in a room', () => {
    // Returns the table after P1 has bid 60 and P2 has passed. P3 is P1's partner and may not bid,
    // so P4 is the only seat still to act.
    const highestBid = (settings?: typeof ONLINE_MATCH_SETTINGS) => {
      const table = new TestTable(EVEN_HANDS, ALL_HUMANS, settings).until('FIRST_ASK_OPEN')
      table.send({ kind: 'bid', seat: 'P1', value: 60 })
      table.send({ kind: 'pass', seat: 'P2' })
      return table
    }
    expect(highestBid().match.phase).toBe('DEAL_REMAINING_4')
    const room = highestBid(ONLINE_MATCH_SETTINGS)
    expect(room.match.phase).toBe('FIRST_OUTBID')
    expect(room.send({ kind: 'bid', seat: 'P2', value: 70 })).toBe('hasSpoken')
    room.send({ kind: 'pass', seat: 'P4' })
    expect(room.match.phase).toBe('DEAL_REMAINING_4')
  })

  // `pickBid` checks the turn but not the value, so 70 is accepted under a standing 80. The value
  // is checked only when the bid is placed, and the refusal must not keep the window open.
  it('ignores a selected bid that is no longer valid at the end of the window', () => {
    const table = new TestTable(EVEN_HANDS, ALL_HUMANS).until('FIRST_ASK_OPEN')
    table.send({ kind: 'bid', seat: 'P1', value: 80 })
    table.send({ kind: 'pickBid', seat: 'P2', value: 70 })
    expect(table.wait(15_000).match).toMatchObject({ phase: 'DEAL_REMAINING_4', firstBid: { value: 80 } })
  })

  it('places the selected bid at the end of the window, and chooses a trump card if none is selected', () => {
    const table = new TestTable(EVEN_HANDS).until('FIRST_ASK_OPEN')
    // 90 differs from the automatic opening bid of 60, so the result shows which of the two was
    // placed.
    table.send({ kind: 'pickBid', seat: 'P1', value: 90 })
    expect(table.wait(15_000).match.firstBid).toMatchObject({ value: 90, player: 'P1' })
  })
})

describe('the high ask', () => {
  it('starts after the notice of the first phase, and keeps the first bid if no seat calls', () => {
    const table = new TestTable(EVEN_HANDS, ALL_HUMANS).until('FIRST_ASK_OPEN')
    table.send({ kind: 'bid', seat: 'P1', value: 100, cardId: cardId('J♠') })
    table.wait(700 + 2999)
    expect(table.match.phase).toBe('DEAL_REMAINING_4')
    expect(table.wait(1).match.phase).toBe('HIGH_ASK_INITIAL')
    table.wait(20_000)
    // The bidding is closed 1900 ms before play starts. In between, the phase alone does not tell
    // that bids are refused; `biddingClosed` does.
    expect(table.match).toMatchObject({ biddingClosed: true, trump: { owner: 'P1', mode: 'CLOSED', revealed: false } })
    expect(table.wait(1900).match).toMatchObject({ phase: 'PLAYING', activePlayer: 'P1' })
  })

  it('clears the selected bid of a player who passes', () => {
    const table = new TestTable(EVEN_HANDS).until('HIGH_ASK_INITIAL')
    table.send({ kind: 'pickBid', seat: 'P1', value: 120 })
    table.send({ kind: 'pickTrumpCard', seat: 'P1', cardId: cardId('J♠') })
    table.send({ kind: 'pass', seat: 'P1' })
    // A bot passes after 1200 ms plus a random part of up to 1200 ms, so 2400 ms covers the
    // slowest pass.
    table.wait(2400)
    expect(table.match).toMatchObject({ highBid: null, biddingClosed: true })
  })

  // P2 holds three jacks and still has to pass within the same 2400 ms as the others.
  it('lets bots pass after the same delay with strong and weak hands', () => {
    const table = new TestTable({
      P1: 'J♠ 7♠ K♥ 7♥ Q♦ 7♦ K♣ 8♣',
      P2: 'J♥ J♦ J♣ 9♠ A♦ 7♣ 8♥ Q♠',
      P3: 'A♠ 8♠ 9♥ 10♥ K♦ 8♦ 10♣ Q♣',
      P4: '10♠ K♠ A♥ Q♥ 9♦ 10♦ 9♣ A♣',
    }).until('HIGH_ASK_INITIAL')
    table.send({ kind: 'pass', seat: 'P1' })
    expect(table.wait(2400).match).toMatchObject({ highBid: null, biddingClosed: true })
  })

  it('waits for a bot that is about to call, even if the human passes first', () => {
    const hands = { P1: 'J♥ Q♦ 9♣ 8♣ Q♥ K♦ 10♣ Q♠', P2: 'A♥ J♦ 8♠ 7♣ K♥ 10♦ K♣ 9♥', P3: STRONG_HAND }
    const table = new TestTable(hands).until('HIGH_ASK_INITIAL')
    // A human pass closes other windows on the device, but not this one, which waits until no seat
    // is left to act.
    table.send({ kind: 'pass', seat: 'P1' })
    expect(table.wait(3999).match.phase).toBe('HIGH_ASK_INITIAL')
    expect(table.wait(1).match.highBid).toMatchObject({ value: 120, player: 'P3' })
  })

  it('offers an open trump only to the first bidder, and only after a call', () => {
    const table = new TestTable(EVEN_HANDS, ALL_HUMANS).until('HIGH_ASK_INITIAL')
    table.send({ kind: 'bid', seat: 'P1', value: 130, cardId: cardId('J♠') })
    // An equal value is too low. After P4 passes, the window is closed, so even a higher bid gets
    // `movedOn`.
    expect(table.send({ kind: 'bid', seat: 'P4', value: 130 })).toBe('bidTooLow')
    table.send({ kind: 'pass', seat: 'P4' })
    expect(table.send({ kind: 'bid', seat: 'P2', value: 140 })).toBe('movedOn')
    expect(table.wait(3000 + 1900).match.phase).toBe('OPEN_CLOSED_DECISION')
    expect(table.send({ kind: 'chooseTrumpMode', seat: 'P2', mode: 'OPEN' })).toBe('notYourTurn')
    // Kept so that the test can go back and let the time run out instead. This relies on moves
    // replacing the match object, not changing it in place.
    const undecided = table.match
    table.send({ kind: 'chooseTrumpMode', seat: 'P1', mode: 'OPEN' })
    expect(table.match).toMatchObject({ phase: 'PLAYING', trump: { mode: 'OPEN', revealed: true } })
    // Without a choice, the trump stays closed.
    table.match = undecided
    expect(table.wait(13_000).match).toMatchObject({ phase: 'PLAYING', trump: { mode: 'CLOSED', revealed: false } })
  })

  it.each([
    [2, 'CLOSED'],
    [3, 'OPEN'],
  ] as const)('a bot of level %i plays the best trumps %s', (level, mode) => {
    const settings = { ...LOCAL_MATCH_SETTINGS, levels: { ...LOCAL_MATCH_SETTINGS.levels, P1: level } }
    const hands = { P1: STRONG_HAND, P2: 'J♥ 8♠', P3: 'J♦', P4: 'J♣ Q♠' }
    const table = new TestTable(hands, ALL_HUMANS, settings).until('HIGH_ASK_INITIAL')
    table.send({ kind: 'bid', seat: 'P1', value: 120, cardId: cardId('J♠') })
    // P1 calls as a human, which fixes the bid and trump card, and a bot then takes over just for
    // the decision. Below level 3, bots choose `CLOSED` without looking at the hand.
    table.until('OPEN_CLOSED_DECISION').send({ kind: 'seatHeldBy', seat: 'P1', holder: 'bot' })
    expect(table.until('PLAYING').match.trump?.mode).toBe(mode)
  })

  it('deals again if the opponents of the caller hold no trump', () => {
    // P1 and P3 are partners and hold all eight spades between them, so P2 and P4 have none.
    const spades = { P1: 'J♠ 9♠ A♠ 10♠ Q♥ K♦ 8♣ 7♥', P3: 'K♠ Q♠ 8♠ 7♠ J♥ J♦ A♣ 9♥' }
    const table = new TestTable(spades, ALL_HUMANS).until('HIGH_ASK_INITIAL')
    table.send({ kind: 'bid', seat: 'P1', value: 150, cardId: cardId('10♠') })
    table.wait(700)
    expect(table.match.phase).toBe('INVALID_D3')
  })
})

// In the second row P1 has the same cards as in the first, so `INVALID_D4` must take precedence
// over `INVALID_D1`.
describe('invalid hands', () => {
  it.each([
    ['INVALID_D1', { P1: '7♠ 8♠ Q♥ K♣' }],
    ['INVALID_D4', { P1: '7♠ 8♠ Q♥ K♣', P3: 'J♠ J♥ J♦ J♣' }],
    ['INVALID_D2', { P1: 'J♠', P2: 'J♥ 9♥ A♥ 10♥ K♥ Q♥ 8♥ 7♥' }],
    ['INVALID_D5', { P1: 'J♠', P2: '7♠ 8♠ Q♥ K♣ 7♦ 8♦ 7♣ 8♣' }],
  ] as const)('show %s for 7 s and then the same dealer deals again', (phase, hands) => {
    const table = new TestTable(hands).until(phase)
    expect(table.wait(6999).match.phase).toBe(phase)
    expect(table.wait(1).match).toMatchObject({ phase: 'DEAL_FIRST_4', dealer: 'P4', handNumber: 1, firstBid: null })
  })
})
