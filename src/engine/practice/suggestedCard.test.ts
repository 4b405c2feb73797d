import { expect, it } from 'vitest'
import { cardId, TestTable } from '../match/testTable.fixture'
import { suggestedCard } from './suggestedCard'

/** P1 owns the hidden trump, holds no diamond, and is about to lose the lead to P4. */
const HANDS = {
  P1: '7♠ J♠ 9♠ 8♥ K♥ Q♥ K♣ 8♣',
  P2: '9♥ 10♠ Q♠ 9♦ K♦ J♣ 9♣ 7♣',
  P3: 'A♥ 10♥ A♠ 8♠ Q♦ 8♦ A♣ 10♣',
  P4: 'J♥ 7♥ K♠ J♦ A♦ 10♦ 7♦ Q♣',
}

it.each([
  ['opens the trump for a rich trick, with the card that does so', 'J♦', ['7♠']],
  ['keeps it for a better one, and every trump with it', '7♦', ['K♥', 'Q♥', 'K♣', '8♣']],
])('lets the owner of the hidden trump use it: %s', (_, lead, expected) => {
  const people = { P1: 'person', P2: 'person', P3: 'person', P4: 'person' } as const
  const table = new TestTable(HANDS, people).until('FIRST_ASK_OPEN')
  table.send({ kind: 'bid', seat: 'P1', value: 100, cardId: cardId('7♠') })
  table.until('PLAYING')
  const play = (text: string) => table.send({ kind: 'playCard', seat: table.match.activePlayer, cardId: cardId(text) })
  for (const text of ['8♥', '9♥', 'A♥', 'J♥']) expect(play(text)).toBeNull()
  table.until('PLAYING', (match) => match.trick.length === 0)
  expect([table.match.activePlayer, play(lead)]).toEqual(['P4', null])
  expect(expected.map(cardId)).toContain(suggestedCard(table.match, 'P1'))
})
