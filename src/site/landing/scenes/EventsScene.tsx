import { LiveOpsEventBanner } from '../../../tournaments/liveops/LiveOpsEventBanner'
import { CardGrid, type SceneCard } from './CardGrid'
import { Scene } from './Scene'

const cup = (meta: string, title: string, coins: string, reward: string, text: string): SceneCard => ({
  meta,
  title,
  text,
  foot: (
    <span>
      <b>Up to {coins} coins</b> + {reward}
    </span>
  ),
})

const CUPS: readonly SceneCard[] = [
  cup('January', 'Pongal Cup', '4,000', 'Pongal Cup Champion', 'A harvest cup with a festive felt skin.'),
  cup(
    'February · Quarterly',
    'Weekend Royale',
    '2,800',
    'Weekend Master',
    'Two days of fierce matches with raised XP.',
  ),
  cup('March', 'Eid Celebration Cup', '5,500', 'Eid Honoree', 'Festive matches for Eid, and a table skin.'),
  cup('April', 'Sinhala & Tamil New Year', '5,500', 'New Year Master', 'The New Year, welcomed at the table.'),
  cup('May', 'Vesak', '2,300', 'Vesak Reflection', 'Calm matches by lantern light on a quiet felt.'),
  cup('June', 'Summer Streak Challenge', '3,100', 'Summer Streaker', 'Three wins in a row earn a summer card back.'),
  cup('September', 'First Anniversary', '6,200', 'Founding Player', 'A week of bonus XP, and a frame to keep.'),
  cup('November', 'Diwali Cup', '8,000', 'Diwali Champion', 'Five days of light: a skin, a card back, a frame.'),
]

export function EventsScene() {
  return (
    <Scene
      id="events"
      eyebrow="Festivals through the year"
      title="Live Events & Festival Cups"
      lead="Themed cups with festive table skins, special card backs and title flair for those who finish."
    >
      <LiveOpsEventBanner variant="landing" hideDismiss />
      <CardGrid cards={CUPS} columns={4} look="cups" />
    </Scene>
  )
}
