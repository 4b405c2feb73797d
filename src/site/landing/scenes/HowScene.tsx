/*
 * Explains a match in three steps: bidding, choosing trump, winning tricks. The steps are constant
 * data that `HowScene` hands to `CardGrid` inside the common `Scene` frame.
 */
import { CardGrid, type SceneCard } from './CardGrid'
import { Scene } from './Scene'

/**
 * The numbers in the texts are written by hand and follow no constant, so a change to the bidding
 * rules must be repeated here. `text` takes plain strings as well as JSX, which the bold numbers
 * need.
 */
const STEPS: readonly SceneCard[] = [
  {
    icon: '01',
    title: 'BID THE LADDER',
    text: (
      <>
        The asking opens at <b>60</b> and climbs to <b>100</b>. The brave call <b>120–150</b> on all eight cards.
      </>
    ),
  },
  {
    icon: '02',
    title: 'SEAL THE TRUMP',
    text: 'The highest bidder picks one card and locks it face down. Its suit is trump, and only the bidder knows it.',
  },
  {
    icon: '03',
    title: 'CAPTURE 304',
    text: (
      <>
        Win tricks with your partner, add up the points and beat the bid. <b>Take the match.</b>
      </>
    ),
  },
]

export function HowScene() {
  return (
    <Scene
      id="how"
      eyebrow="How it works"
      title="Three steps to glory"
      lead={
        <>
          Master the bid, claim the trump, and lead your partnership to <b>304 points</b>.
        </>
      }
    >
      <CardGrid cards={STEPS} columns={3} variant="steps" />
    </Scene>
  )
}
