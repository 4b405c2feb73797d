/*
 * Lists the ways to play as cards and adapts the wording once the cup season is over. `modes`
 * builds the cards at each render, so `areCupsOver` is asked anew instead of once at loading.
 * `ModesScene` asks it again for the title and the lead.
 */
import { areCupsOver } from '../../../economy/catalogues/cupSeason'
import { CardGrid, type SceneCard } from './CardGrid'
import { Scene } from './Scene'

/**
 * Spread last into the tournament card, these two fields replace its `meta` and `text`, while icon
 * and title remain. During the season the spread receives `false`, which adds nothing.
 */
const PAST_CUPS: Partial<SceneCard> = {
  meta: 'Pairs · The season has ended',
  text: 'The cups of this season are over. Their brackets and prizes can still be seen.',
}

const modes = (): readonly SceneCard[] => [
  {
    icon: '⚡',
    title: 'QUICK PLAY',
    meta: 'Solo · vs Bots',
    text: 'Three computer players take their seats, and the first cards are dealt.',
  },
  {
    icon: '👥',
    title: 'PRIVATE TABLE',
    meta: '2-4 Friends · Code · Voice',
    text: 'One code of six characters brings your friends to the table from anywhere, with voice chat while you play.',
    ribbon: 'WITH FRIENDS',
  },
  {
    icon: '🏆',
    title: 'TOURNAMENTS',
    meta: 'Pairs · On set dates',
    text: 'Cups that pay in-game coins, from an open round to the final table. Partners are drawn.',
    ...(areCupsOver() && PAST_CUPS),
  },
  {
    icon: '🎓',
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
      title={areCupsOver() ? 'Ways to play' : 'Four ways to play'}
      lead={`Alone, with friends${areCupsOver() ? '' : ', in a cup'} or with a coach: every mode is one tap away in the lobby.`}
    >
      <CardGrid cards={modes()} columns={3} variant="modes" />
    </Scene>
  )
}
