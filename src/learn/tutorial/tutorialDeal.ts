import { pointsOf, type Rank, type Suit } from '../../engine/rules/cards'
import { nextSeat, type SeatId } from '../../engine/rules/seats'
import type { CardView, TableSeat } from '../../engine/view/tableView'

type SeatTemplate = Readonly<
  Pick<TableSeat, 'id' | 'position' | 'team' | 'name' | 'initial' | 'isLocalPlayer' | 'isBot' | 'botTier'>
>

export const TUTORIAL_SEATS: readonly SeatTemplate[] = Object.freeze<SeatTemplate[]>([
  { id: 'P1', position: 'bottom', team: 'A', name: 'You', initial: 'Y', isLocalPlayer: true, isBot: false },
  { ...botSeat('P2', 'Hannah'), position: 'right', team: 'B', botTier: 'Pro' },
  { ...botSeat('P3', 'Victor'), position: 'top', team: 'A', botTier: 'Casual' },
  { ...botSeat('P4', 'Clara'), position: 'left', team: 'B', botTier: 'Pro' },
])

function botSeat(id: SeatId, name: string) {
  return { id, name, initial: name[0], isLocalPlayer: false, isBot: true }
}

export const TUTORIAL_DEALER: SeatId = 'P3'

const cardsOf = (suit: Suit, ...ranks: Rank[]): CardView[] =>
  ranks.map((rank) => ({ id: `${suit[0].toUpperCase()}-${rank}`, rank, suit }))

/** Every card that is visible during the hand. An id is the suit's letter and the rank, such as "S-J". */
const TUTORIAL_CARDS: readonly CardView[] = [
  ...cardsOf('spades', 'J', '9', 'A', '10', '8'),
  ...cardsOf('hearts', 'J', '9', 'Q', '8'),
  ...cardsOf('diamonds', 'J', '10', 'K', 'Q', '8', '7'),
  ...cardsOf('clubs', 'J', '9', 'K', 'Q', '8'),
]

/** Parses a list of card ids such as "S-J D-A". */
function tutorialCards(ids: string): CardView[] {
  return ids.split(' ').map((id) => {
    const card = TUTORIAL_CARDS.find((tutorialCard) => tutorialCard.id === id)
    if (!card) throw new Error(`No such card in the tutorial: ${id}`)
    return card
  })
}

/**
 * The player's cards are worth both bids of the tutorial, if the cards of the others are dealt at random. For a player who
 * follows the card hints against standard bots, the bid of 70 and the call of 120 win more than a pass, and three of four
 * calls are made. In the second trick, Q♥ is the best lead.
 */
export const TUTORIAL_HAND: readonly CardView[] = tutorialCards('S-J S-9 S-A S-10 D-J C-9 C-Q H-Q')
export const TUTORIAL_FIRST_FOUR: readonly CardView[] = tutorialCards('S-J S-9 S-A S-10')
export const TUTORIAL_TRUMP: CardView = tutorialCards('S-J')[0]

export interface TutorialPlay {
  readonly owner: SeatId
  readonly card: CardView
  /** True if the card was played face down, because the player could not follow suit while the trump was hidden. */
  readonly isClosed: boolean
}

export interface TutorialTrick {
  readonly plays: readonly TutorialPlay[]
  readonly winner: SeatId
}

function createTrick(leader: SeatId, cards: string, winner: SeatId, closed = ''): TutorialTrick {
  let seat = leader
  const plays = tutorialCards(cards).map((card) => {
    const owner = seat
    seat = nextSeat(seat)
    return { owner, card, isClosed: closed.includes(card.id) }
  })
  return { plays, winner }
}

/**
 * The tricks of the tutorial's hand. Clara leads the first one, because she was the first bidder. After that, the
 * winner of each trick leads the next.
 */
export const TUTORIAL_TRICKS: readonly TutorialTrick[] = [
  createTrick('P4', 'D-7 D-J D-Q D-K', 'P1'),
  createTrick('P1', 'H-Q H-9 H-J H-8', 'P3'),
  createTrick('P3', 'C-K C-J C-Q C-8', 'P4'),
  createTrick('P4', 'D-8 S-J S-8 D-10', 'P1', 'S-J S-8'),
]

export const tutorialCardPoints = pointsOf
