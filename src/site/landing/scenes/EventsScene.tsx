/*
 * Shows the festivals in order of their start, each with its days and state, below a banner for
 * live events. The heading and lead switch to the past tense once all festivals are over.
 */
import { eventStateAt } from '../../../tournaments/calendar/datedEvent'
import { dayRangeLabel } from '../../../tournaments/calendar/phaseWindowLabel'
import { areFestivalsOver, FESTIVAL_EVENTS } from '../../../tournaments/festivals/festivalEvents'
import { LiveOpsEventBanner } from '../../../tournaments/liveops/LiveOpsEventBanner'
import { CardGrid } from './CardGrid'
import { Scene } from './Scene'

/**
 * Keyed by the result of `eventStateAt` and appended to the range of days; an upcoming festival
 * gets no addition.
 */
const EVENT_STATE_TEXTS = { upcoming: '', active: ' · On now', ended: ' · Over' }

export function EventsScene() {
  // Read once, so that all cards are judged by the same moment.
  const now = Date.now()
  const isOver = areFestivalsOver()
  // Sorts a copy, because `sort` works in place and would reorder the shared list.
  const festivals = [...FESTIVAL_EVENTS].sort((a, b) => Date.parse(a.startsAtIso) - Date.parse(b.startsAtIso))
  return (
    <Scene
      id="events"
      eyebrow="Festivals through the year"
      title={isOver ? 'Past Events & Festival Cups' : 'Live Events & Festival Cups'}
      lead={
        isOver
          ? 'These festivals are over. They were played at the usual tables, for honour, from Pongal to Diwali.'
          : 'Days to celebrate at the usual tables, from Pongal to Diwali. They are played for honour: a festival itself pays no coins or items.'
      }
    >
      <LiveOpsEventBanner variant="landing" hideDismiss />
      <CardGrid
        cards={festivals.map((event) => ({
          meta: `${dayRangeLabel(event)}${EVENT_STATE_TEXTS[eventStateAt(event, now)]}`,
          title: event.title,
          text: event.description,
        }))}
        columns={4}
        variant="cups"
      />
    </Scene>
  )
}
