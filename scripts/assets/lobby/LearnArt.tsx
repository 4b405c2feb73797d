import { CountedCards } from './CountedCards'

/** The three most important cards for beginners, with their points. */
const LESSON_CARDS = [
  { rank: '9', suit: 'S', points: 20, x: 78, y: 92, turn: -11, width: 84 },
  { rank: 'A', suit: 'D', points: 11, x: 242, y: 92, turn: 11, width: 84 },
  { rank: 'J', suit: 'H', points: 30, x: 160, y: 82, turn: 0, width: 98 },
] as const

export const LearnArt = () => <CountedCards cards={LESSON_CARDS} ground="#123a2a" />
