/*
 * Gives nine reasons to play, as a grid of cards in the common `Scene` frame. `WhyScene` only
 * passes constant data on to `CardGrid`; nothing is computed or fetched, and the cards appear in
 * the order of the array.
 */
import { CardGrid, type SceneCard } from './CardGrid'
import { Scene } from './Scene'

/**
 * The texts state facts about rules, languages and ranking without reading them from the code that
 * decides them. When one of those changes, the card must be edited by hand, for instance the
 * language card once a second language is ready.
 */
const REASONS: readonly SceneCard[] = [
  {
    icon: '📜',
    title: 'Authentic',
    text: 'J, 9, A, 10, K, Q, 8, 7 in that order, 304 points in all, and one hidden trump.',
  },
  {
    icon: '🛡',
    title: 'Server-authoritative',
    text: 'With friends, the server checks every bid and every card. Nobody can look into your hand.',
  },
  { icon: '🎯', title: 'Zero gambling', text: 'No betting and no bought advantage. Virtual play only.' },
  {
    icon: '📱',
    title: 'Plays anywhere',
    text: 'In the browser of a phone or a computer. Drop out in mid-game, and your seat is kept for you.',
  },
  {
    icon: '🤖',
    title: 'Never short of players',
    text: 'Computer players take every free seat. They bid, hide a trump and play for their partner.',
  },
  { icon: '⚡', title: 'Built for speed', text: 'Your card moves the moment you tap it.' },
  {
    icon: '🎼',
    title: 'Premium music',
    text: 'A score that follows you from the lobby to victory. One tap mutes it.',
  },
  {
    icon: '🌐',
    title: 'More languages to come',
    text: 'The game speaks English today. Sinhala, Tamil and Hindi are being written.',
  },
  {
    icon: '🏅',
    title: 'Ranked ladder',
    text: 'Each win against computer players lifts an account up the season’s table, from Bronze to Master.',
  },
]

export function WhyScene() {
  return (
    <Scene
      id="why"
      eyebrow="Built for the purist"
      title="Why Velmora 304?"
      lead="Every rule and every ritual of the kitchen table, kept."
    >
      <CardGrid cards={REASONS} columns={3} variant="reasons" />
    </Scene>
  )
}
