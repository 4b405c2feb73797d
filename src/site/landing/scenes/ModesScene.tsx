import { CardGrid, type SceneCard } from './CardGrid'
import { Scene } from './Scene'

const MODES: readonly SceneCard[] = [
  {
    sign: '⚡',
    title: 'QUICK PLAY',
    meta: 'Solo · vs Bots',
    text: 'Three computer players take their seats, and the first cards are dealt.',
  },
  {
    sign: '👥',
    title: 'PRIVATE TABLE',
    meta: '2-4 Friends · Code · Voice',
    text: 'One 6-letter code brings your friends to the table from anywhere, with voice chat while you play.',
    ribbon: 'WITH FRIENDS',
  },
  {
    sign: '🏆',
    title: 'TOURNAMENTS',
    meta: 'Daily · Weekly · Seasonal',
    text: 'Brackets that pay in-game coins, and a ranked ladder to climb.',
  },
  {
    sign: '🎓',
    title: 'LEARN 304',
    meta: 'Guided · Beginner-safe',
    text: 'A coach leads you through bidding, trump and capture. A free practice table is next door.',
  },
]

export function ModesScene() {
  return (
    <Scene
      id="modes"
      eyebrow="Choose your battle"
      title="Four ways to play"
      lead="From a quick hand against computer players to a championship of 64 teams, every mode is one tap away in the lobby."
    >
      <CardGrid cards={MODES} columns={3} look="modes" />
    </Scene>
  )
}
