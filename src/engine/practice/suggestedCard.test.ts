/*
 * Plays a fixed deal up to the second trick and checks which card is suggested to P1, who cannot
 * follow the diamond lead and must either open the hidden trump or discard.
 */
import { expect, it } from 'vitest'
import { cardId, TestTable } from '../match/testTable.fixture'
import { suggestedCard } from './suggestedCard'

/** P1 owns the hidden trump, holds no diamonds, and loses the first trick. */
const HANDS = {
  P1: '7♠ J♠ 9♠ 8♥ K♥ Q♥ K♣ 8♣',
  P2: '9♥ 10♠ Q♠ 9♦ K♦ J♣ 9♣ 7♣',
  P3: 'A♥ 10♥ A♠ 8♠ A♦ 8♦ A♣ 10♣',
  P4: 'J♥ 7♥ K♠ J♦ Q♦ 10♦ 7♦ Q♣',
}
/**
 * What P1 holds outside spades once 8♥ has gone to the first trick.
 */
const DISCARDS = ['K♥', 'Q♥', 'K♣', '8♣']

it.each([
  ['opens the trump for a rich trick, with the card that does so', 'J♥', ['J♦'], ['7♠']],
  ['keeps it for a better one', 'J♥', ['7♦'], DISCARDS],
  ['keeps it where the partner wins', '7♥', ['K♦', 'A♦', '7♦'], DISCARDS],
])('the owner of a hidden trump %s', (_, lastOfFirst, second, expected) => {
  const humans = { P1: 'human', P2: 'human', P3: 'human', P4: 'human' } as const
  const table = new TestTable(HANDS, humans).until('FIRST_ASK_OPEN')
  table.send({ kind: 'bid', seat: 'P1', value: 100, cardId: cardId('7♠') })
  const play = (cards: readonly string[]) => {
    table.until('PLAYING', (match) => match.trick.length === 0)
    for (const card of cards)
      expect(table.send({ kind: 'playCard', seat: table.match.activePlayer, cardId: cardId(card) })).toBeNull()
  }
  // With J♥ P4 wins and leads the second trick; with 7♥ the 9♥ of P2 wins.
  play(['8♥', '9♥', 'A♥', lastOfFirst])
  play(second)
  // Any listed card passes, but null does not.
  expect(expected.map(cardId)).toContain(suggestedCard(table.match, 'P1'))
})
