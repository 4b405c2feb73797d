/*
 * Tests the play of a hand, early endings and online timing by driving a `TestTable` with fixed
 * cards. Each test brings the table to a phase, sends events or lets simulated time pass, and then
 * checks the match. `send` returns the error of a move, or null if it was accepted, while `until`
 * and `wait` return the table so that calls can be chained. The exact delays matter: several tests
 * check the last millisecond before a timer and then the timer itself.
 */
import { describe, expect, it } from 'vitest'
import { pacedBotDelay } from '../players/botPacing'
import { suggestedCard } from '../practice/suggestedCard'
import { nextMatchDeadline } from './match'
import { LOCAL_MATCH_SETTINGS, type MatchSettings, ONLINE_MATCH_SETTINGS } from './matchSettings'
import { cardId, TestTable } from './testTable.fixture'

/**
 * With no bots at the table, cards are played only by the test itself or when a turn runs out.
 */
const ALL_HUMANS = { P1: 'human', P2: 'human', P3: 'human', P4: 'human' } as const

/**
 * P1 bids 100 with the 7 of spades as hidden trump. P1 has no diamonds and can therefore play the trump card when
 * diamonds are led.
 */
const HANDS = {
  P1: '7♠ J♠ 9♠ A♥ K♥ Q♥ 10♥ 8♥',
  P2: 'J♦ 8♠ 9♦ K♦ J♣ 9♣ 7♣ Q♣',
  P3: 'A♦ 10♠ Q♦ 8♦ A♣ 10♣ K♣ 8♣',
  P4: '10♦ 7♦ A♠ K♠ Q♠ J♥ 9♥ 7♥',
}

/**
 * P1 opens the bidding because the first dealer is P4. After this bid the test sends nothing more;
 * simulated time carries the table through the other windows to the first trick.
 */
function playing(humans: ConstructorParameters<typeof TestTable>[1] = ALL_HUMANS, settings?: MatchSettings): TestTable {
  const table = new TestTable(HANDS, humans, settings).until('FIRST_ASK_OPEN')
  table.send({ kind: 'bid', seat: 'P1', value: 100, cardId: cardId('7♠') })
  return table.until('PLAYING')
}

/**
 * Reads `activePlayer` again for each card, so the cards are listed in play order. A rejected card
 * leaves the turn where it is, and the same seat then tries the next card. The result has one
 * error or null for each card.
 */
const play = (table: TestTable, ...cards: string[]) =>
  cards.map((card) => table.send({ kind: 'playCard', seat: table.match.activePlayer, cardId: cardId(card) }))

const BOT_DELAY_MS = pacedBotDelay('playCard', 'standard')

describe('playing a hand', () => {
  // P2 and P3 have no hearts, so their diamonds go face down on the ace of hearts. P4 does have
  // hearts, so the 10 of diamonds is refused. The jack of hearts then beats the ace, and P4 leads
  // next.
  it('rejects a lead of the hidden trump suit in the first trick, and a card that does not follow suit', () => {
    const table = playing()
    expect(play(table, 'J♠', '7♠')).toEqual(['trumpLocked', 'trumpLocked'])
    expect(play(table, 'A♥', 'J♦', 'A♦')).toEqual([null, null, null])
    expect(table.match.trick.map((card) => card.closed)).toEqual([false, true, true])
    expect(play(table, '10♦', 'J♥')).toEqual(['mustFollowSuit', null])
    expect(table.send({ kind: 'playCard', seat: 'P1', cardId: cardId('K♥') })).toBe('movedOn')
    // 600 ms is `trickPauseMs` of the local settings, after which the winner is announced.
    expect(table.wait(600).match.collecting).toBe('P4')
    expect(table.wait(3000).match).toMatchObject({ phase: 'PLAYING', activePlayer: 'P4', trick: [] })
  })

  // P4 has to follow hearts and holds three of them. Any of the three passes, so the test does not
  // fix which one is recommended.
  it('recommends a card that may be played, and only to the seat whose turn it is', () => {
    const table = playing()
    play(table, 'A♥', 'J♦', 'A♦')
    expect(suggestedCard(table.match, 'P1')).toBeNull()
    const result = suggestedCard(table.match, 'P4')
    expect([cardId('J♥'), cardId('9♥'), cardId('7♥')]).toContain(result)
  })

  // P2 has no hearts and plays the 8 of spades face down. The trump stays hidden until the fourth
  // card; then the 3000 ms reveal replaces the usual 600 ms pause, and the 8 of spades beats the
  // jack of hearts.
  it('reveals the trump at the end of a trick that contains a face-down trump', () => {
    const table = playing()
    play(table, 'A♥', '8♠', 'A♦')
    expect(table.match.trump?.revealed).toBe(false)
    play(table, 'J♥')
    expect(table.match).toMatchObject({ trump: { revealed: true }, openingCard: { id: cardId('8♠') } })
    expect(table.match.ceremonyEndsAtMs).toBe(table.now + 3000)
    expect(table.wait(3000).match.collecting).toBe('P2')
  })

  it('shows a notice when the locked trump card is played, and bots wait until it ends', () => {
    const table = playing()
    for (const seat of ['P2', 'P3'] as const) table.send({ kind: 'seatHeldBy', seat, holder: 'bot' })
    play(table, 'A♥')
    table.until('PLAYING', (match) => match.activePlayer === 'P4')
    play(table, 'J♥')
    // The empty trick distinguishes P4's new lead from its earlier turn in the first trick.
    table.until('PLAYING', (match) => match.activePlayer === 'P4' && match.trick.length === 0)
    play(table, '10♦')
    // P1 has no diamonds, which is why the locked trump card may be played on this lead.
    expect(play(table, '7♠')).toEqual([null])
    expect(table.match).toMatchObject({ trumpNotice: { owner: 'P1', untilMs: table.now + 5000 }, activePlayer: 'P2' })
    // Bot P2 starts its normal delay only when the 5000 ms notice ends. One millisecond before the
    // sum of both, the trick still has two cards.
    expect(table.wait(5000 + BOT_DELAY_MS - 1).match.trick).toHaveLength(2)
    expect(table.wait(1).match.trick).toHaveLength(3)
  })

  // No time passes between the four cards of the second trick, so the notice is removed by the
  // reveal and not by its own timer.
  it('hides the notice about the trump once the trump has been revealed', () => {
    const table = playing()
    play(table, 'A♥', 'J♦', 'A♦', 'J♥')
    table.until('PLAYING', (match) => match.trick.length === 0)
    expect(play(table, '10♦', '7♠', '9♦', '8♦')).toEqual([null, null, null, null])
    expect(table.match).toMatchObject({ trump: { revealed: true }, trumpNotice: null })
  })

  it('plays a card for a human whose time is up', () => {
    const table = playing()
    expect(table.wait(LOCAL_MATCH_SETTINGS.turnSeconds * 1000 - 1).match.trick).toHaveLength(0)
    expect(table.wait(1).match).toMatchObject({ activePlayer: 'P2', trick: [{ player: 'P1' }] })
  })

  // The bot's planned card must be dropped when the human returns: no card appears in the next
  // 2000 ms. These 3000 ms also stay below the 10-second turn limit, so no card is played for the
  // human either. A second takeover starts a full bot delay again.
  it('lets a bot take over a seat in the middle of a trick, and the human take it back', () => {
    const table = playing()
    table.send({ kind: 'seatHeldBy', seat: 'P1', holder: 'bot' })
    table.wait(1000)
    table.send({ kind: 'seatHeldBy', seat: 'P1', holder: 'human' })
    expect(table.wait(2000).match.trick).toHaveLength(0)
    table.send({ kind: 'seatHeldBy', seat: 'P1', holder: 'bot' })
    expect(table.wait(BOT_DELAY_MS).match.trick).toHaveLength(1)
  })
})

describe('a hand that is decided early', () => {
  /** Team B wins no trick, so it cannot reach its 115 points and the hand is decided early. */
  const finishHand = (continuationVote: boolean, humans: ConstructorParameters<typeof TestTable>[1]) => {
    // P1 and P3 hold all eight spades between them, so team B has no trump to win a trick with.
    const hands = {
      P1: '7♠ J♠ 9♠ A♠ J♥ 9♥ A♥ 10♥',
      P2: 'K♥ Q♥ 8♦ J♣ A♣ K♣ 8♣ 7♦',
      P3: '10♠ K♠ Q♠ 8♠ J♦ 9♦ A♦ 10♦',
    }
    const table = new TestTable(hands, humans, { ...LOCAL_MATCH_SETTINGS, continuationVote }).until('FIRST_ASK_OPEN')
    table.send({ kind: 'bid', seat: 'P1', value: 90, cardId: cardId('7♠') })
    return table
  }

  // Team B loses one lifeline. The scorecard closes by itself after 10,000 ms, and the deal passes
  // from P4 to P1.
  it('is scored at once without a vote', () => {
    const table = finishHand(false, ALL_HUMANS).until('SCORECARD')
    expect(table.match.handResult).toMatchObject({ winner: 'A', bid: 90, endedEarly: true })
    expect(table.match.lifelines).toEqual({ A: 10, B: 9 })
    expect(table.wait(10_000).match).toMatchObject({ phase: 'DEAL_FIRST_4', dealer: 'P1', handNumber: 2 })
  })

  // P1 belongs to the winning team, so its vote is rejected. After P2's vote, the bot P4 supplies
  // the second one within 1100 ms.
  it('ends when both losers vote for it; a bot copies the vote of its partner', () => {
    const table = finishHand(true, { P2: 'human' }).until('TRICK_PAUSE', (match) => match.earlyResult !== null)
    expect(table.send({ kind: 'vote', seat: 'P1', decision: 'stop' })).toBe('movedOn')
    table.send({ kind: 'vote', seat: 'P2', decision: 'stop' })
    expect(table.match.vote.kind).toBe('awaiting_second_stop')
    expect(table.wait(1100).match.phase).toBe('SCORECARD')
  })

  // The vote is still open at 8029 ms and play resumes one millisecond later. Eight completed
  // tricks show that the hand was not cut short again.
  it('is played out, without a second vote, if there are no votes within 8 s', () => {
    const table = finishHand(true, { P2: 'human' }).until('TRICK_PAUSE', (match) => match.earlyResult !== null)
    expect(table.wait(8029).match.phase).toBe('TRICK_PAUSE')
    expect(table.wait(1).match.phase).toBe('PLAYING')
    table.until('SCORECARD')
    expect(table.match.completedTricks).toHaveLength(8)
  })
})

describe('a room', () => {
  // The 8000 ms delay starts 3330 ms into the match. At 3400 ms the opening is therefore already
  // scheduled, which `tablesReady` requires; otherwise it returns `movedOn`.
  it('opens the bidding when all pages are ready, or after 8 s', () => {
    const onlineTable = new TestTable(HANDS, ALL_HUMANS, ONLINE_MATCH_SETTINGS).wait(3400)
    expect(onlineTable.match.phase).toBe('DEAL_FIRST_4')
    expect(onlineTable.send({ kind: 'tablesReady' })).toBeNull()
    expect(onlineTable.match.phase).toBe('FIRST_ASK_OPEN')
    expect(new TestTable(HANDS, ALL_HUMANS, ONLINE_MATCH_SETTINGS).wait(3330 + 7999).match.phase).toBe('DEAL_FIRST_4')
    expect(new TestTable(HANDS, ALL_HUMANS, ONLINE_MATCH_SETTINGS).wait(3330 + 8000).match.phase).toBe('FIRST_ASK_OPEN')
  })

  // An ended match rejects every player action before it looks at the card, so even a legal lead
  // by P1 gives `movedOn`.
  it('has no timers left once it is abandoned', () => {
    const table = playing(ALL_HUMANS, ONLINE_MATCH_SETTINGS)
    table.send({ kind: 'abandon' })
    expect(nextMatchDeadline(table.match)).toBeNull()
    expect(play(table, 'A♥')).toEqual(['movedOn'])
  })
})
