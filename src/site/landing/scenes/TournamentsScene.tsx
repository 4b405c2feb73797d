import { CardGrid, type SceneCard } from './CardGrid'
import { Scene } from './Scene'

const prizes = (entry: string, poolLabel: string, pool: string) => (
  <>
    <span>
      <b>Entry:</b> {entry}
    </span>
    <span>
      <b>{poolLabel}</b> {pool}
    </span>
  </>
)

const EVENTS: readonly SceneCard[] = [
  {
    tone: 'sky',
    meta: 'Flagship',
    title: 'Grand Opening Cup',
    text: 'The launch championship in three phases: an Open Round by leaderboard, a Cup Bracket of 64 pairs, and a Final Table, best of 3, for the top 4.',
    foot: prizes(
      '2,500 coins per player, once, at the Open Round',
      'Guaranteed pool:',
      '500,000 coins with the launch bonus, and a champion’s title flair',
    ),
  },
  {
    tone: 'violet',
    meta: 'Heritage',
    title: 'Poson Heritage Cup',
    text: 'A one-day bracket for Poson, the festival of light, with a pearl-and-gold table skin for everybody who enters.',
    foot: prizes(
      '2,500 coins per player',
      'Prize pool:',
      '95 % of the collected entries, a heritage title flair, a lantern-dawn theme',
    ),
  },
  {
    tone: 'gold',
    meta: 'One Day',
    title: 'Father’s Day Royale',
    text: 'A doubles cup in a single day: Open, Cup and Final on the same Sunday, in warm amber light.',
    foot: prizes('2,500 coins per player', 'Estimated pool:', '304,000 coins, family-table cosmetics for finishers'),
  },
]

export function TournamentsScene() {
  return (
    <Scene
      id="tournaments"
      eyebrow="Bracket play · 2v2 doubles"
      title="Featured Events"
      lead={
        <>
          Themed cups for teams of two. Entry is paid in “Velmora Coins”, which you win at the table; prizes are more of
          them, title flair and skins. <b>No real-money buy-in, no deposit, no withdrawal, no cash value.</b>
        </>
      }
    >
      <CardGrid cards={EVENTS} columns={3} look="events" />
      <p className="land-after">
        The Daily Cup, Weekly Royale, Seasonal Championship, Friend League and Open Bracket unlock after launch week.
        Until then, the featured events are where the teams meet.
      </p>
    </Scene>
  )
}
